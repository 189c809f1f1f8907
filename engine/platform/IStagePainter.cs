namespace Engine.Platform;

/// <summary>Draws the 3D world.</summary>
public interface IStagePainter
{
    Quality Quality { get; set; }

    /// <summary>Share of its width and height in which the world is drawn; the interface stays sharp.</summary>
    float WorldScale { get; set; }

    /// <summary>Milliseconds that the graphics card took for the last picture that is done, 0 before the first; null when it can't tell.</summary>
    double? DrawingTime { get; }

    /// <summary>Draws what a view of a stage shows, over the whole screen or into a texture; quads come on top.</summary>
    /// <param name="layers">A bit for each layer that is shown.</param>
    /// <param name="isOver">Lies over what the call before has drawn on the screen, without a sky.</param>
    void Draw(Stage stage, in View view, ITexture? target = null, int layers = -1, bool isOver = false);
}
