namespace Engine.Platform;

/// <summary>Draws the 3D world.</summary>
public interface IStagePainter
{
    Quality Quality { get; set; }

    /// <summary>Draws what a view of a stage shows, over the whole screen or into a texture; quads come on top.</summary>
    /// <param name="layers">A bit for each layer that is shown.</param>
    void Draw(Stage stage, in View view, ITexture? target = null, int layers = -1);
}
