namespace Engine.Platform;

/// <summary>Describes how a window is shown, so that the next start of the program can open it in the same way.</summary>
/// <param name="Width">Width while the window is neither maximised nor in full screen, in pixels of a screen with a scale of 100 %.</param>
public readonly record struct WindowState(int Width, int Height, bool IsMaximised = false, bool IsFullScreen = false);
