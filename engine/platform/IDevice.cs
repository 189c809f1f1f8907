namespace Engine.Platform;

/// <summary>All that the engine knows of the machine's screen: a window with its input, and what is drawn in it.</summary>
/// <remarks>Positions on screen are pixels from the lower left corner, y up, like the world positions of interface objects.</remarks>
public interface IDevice : IWindow, IQuadPainter, IStagePainter, IDisposable
{
    /// <summary>Starts a picture with an empty screen.</summary>
    void BeginFrame();

    /// <summary>Shows the picture.</summary>
    void EndFrame();

    /// <summary>What the window shows: call it between the last drawing and <see cref="EndFrame"/>.</summary>
    Picture Capture();
}
