namespace Engine.Platform;

/// <summary>The part of a device that draws the 3D world.</summary>
public interface ISceneRenderer
{
    RenderQuality Quality { get; set; }

    /// <summary>The resolution of the 3D world as a fraction of the screen's width and height. The interface keeps the full resolution.</summary>
    float ResolutionScale { get; set; }

    /// <summary>Milliseconds that the graphics card took for the last finished frame. 0 before the first one, null if the card can't measure it.</summary>
    double? GpuMilliseconds { get; }

    /// <summary>Draws a 3D scene as seen from a view, on the whole screen or into a texture. Quads are drawn on top of it.</summary>
    /// <param name="layerMask">Bit mask of the layers that are shown; -1 for all.</param>
    /// <param name="isOverlay">True to draw on top of what the previous call has drawn on the screen, without a sky.</param>
    void Draw(RenderScene renderScene, in CameraView view, ITexture? target = null, int layerMask = -1, bool isOverlay = false);
}
