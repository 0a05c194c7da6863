#pragma once

#include "engine/core/Object.h"

#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

namespace engine {
class HttpResponse;
class Node;
}

// One archive of the server's assets list.
struct AssetsDataElement {
    std::string name; // key of its version in "list.bin"
    int version = 0;
    std::string file; // base of the names of its parts
    uint32_t size = 0;
    std::string outpath;
    int p = 0; // 0: unpacked into the data folder, else into the private directory
    std::string hash;
};

// Whether the server may name a file so: it leads nowhere but down.
bool isAssetName(const std::string& name);

class QNAssetsManagerDelegate {
public:
    virtual ~QNAssetsManagerDelegate() = default;
    virtual void downloadProgress(double total, double downloaded) = 0;
    virtual void downloadAssetsAllCompleted(double total, double downloaded) = 0;
    // A failed request, or null and true for an archive that did not match its checksum.
    virtual void httpResponseError(engine::HttpResponse* response, bool checksumFailed) = 0;
    virtual void fileSystemError(int code) = 0;
};

// Brings the device's assets up to the versions of the server's list: fetches archives in numbered parts, joins and
// checks them, and hands them to the unzip worker of QNCommon. What was fetched survives a kill.
class QNAssetsManager : public engine::Object {
public:
    QNAssetsManager();
    ~QNAssetsManager() override;

    void loadAssetsList(const picojson::object& list); // a reply's "assetsList"
    bool checkVersion() const;                         // true when something must be fetched
    void startDownload();
    void resumeDownload(); // after an error
    void removeDownloadingElemTmpFile();
    void removeDivisionDir();

    virtual void onHttpRequestCompleted(engine::Node* sender, engine::Object* response);
    virtual void onHttpRequestMovieCompleted(engine::Node* sender, engine::Object* response);
    virtual QNAssetsManagerDelegate* getDelegate() const { return m_delegate; }
    virtual void setDelegate(QNAssetsManagerDelegate* delegate) { m_delegate = delegate; }
    virtual bool getStopDownload() const { return m_stopDownload; }
    // The next step deletes the unfinished archive and stops without a report.
    virtual void setStopDownload(bool stop) { m_stopDownload = stop; }
    virtual const std::string& getDownloadingElem() const { return m_downloadingElem; }
    virtual void setDownloadingElem(const std::string& name) { m_downloadingElem = name; }

    static int m_MultiFileNo; // the part requested last

private:
    static constexpr int SPLIT_SIZE = 307200; // when the server names none

    void queue(const AssetsDataElement& file); // if the device lacks it
    void download();
    void tryAgain(float seconds);
    void reportProgress();

    int partCount(const AssetsDataElement& file) const;
    int64_t partSize(const AssetsDataElement& file, int part) const;
    bool isStored(const AssetsDataElement& file, int part) const;
    int64_t storedBytes(const AssetsDataElement& file) const;
    void requestParts(const AssetsDataElement& file);

    bool unpack(const AssetsDataElement& file);
    bool buildArchive(const AssetsDataElement& file);
    bool joinParts(const AssetsDataElement& file) const;
    void requestMovie();

    bool hasBody(engine::HttpResponse* response); // if not, the failure has been reported
    void failRequest(engine::HttpResponse* response, bool checksumFailed);
    void moveToFileSystemError(int code);

    std::vector<AssetsDataElement> m_files;
    std::vector<AssetsDataElement> m_queue;        // the first one is being fetched
    QNAssetsManagerDelegate* m_delegate = nullptr; // leaves before it goes
    int m_splitSize = SPLIT_SIZE;                  // bytes of every part but the last
    double m_totalBytes = 0, m_downloadedBytes = 0;
    std::string m_archivesUrl;
    bool m_stopDownload = false;
    std::string m_downloadingElem;
};
