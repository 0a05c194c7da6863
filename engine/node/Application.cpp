/*
 * Holds the maker that the game names and the one application it makes: start() makes and launches
 * it, end() deletes it, and with no maker start() answers false.
 */
#include "engine/node/Application.h"

#include <memory>

namespace engine {

static Application* (*factory)() = nullptr;
static std::unique_ptr<Application> application;

void Application::setFactory(Application* (*make)())
{
    factory = make;
}

Application* Application::shared()
{
    return application.get();
}

bool Application::start()
{
    application.reset(factory ? factory() : nullptr);
    return application && application->launch();
}

void Application::end()
{
    application.reset();
}

}
