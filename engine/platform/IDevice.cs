namespace Engine.Platform;

/// <summary>The engine's interface to the machine's screen: a window, its input, and functions that draw in it.</summary>
/// <remarks>Positions on screen are pixels from the lower left corner, y up, like the world positions of interface objects.</remarks>
public interface IDevice : IWindow, IQuadRenderer, ISceneRenderer, IDisposable
{
    /// <summary>Clears the screen and starts a new frame.</summary>
    void BeginFrame();

    /// <summary>Shows the frame in the window.</summary>
    void EndFrame();

    /// <summary>Returns a screenshot of the window. Call it after drawing and before <see cref="EndFrame"/>.</summary>
    Picture CaptureScreenshot();
}
