namespace Vantor.UI;

/// <summary>A layer that fills its parent. It enlarges its content while the game's window is taller than wide, because the whole interface is small then.
/// </summary>
public sealed class TallWindowLayer : Component
{
    const float UsualEnlargement = 1.5f;

    /// <summary>How much the content is enlarged in a tall window.</summary>
    public float Enlargement { get; set; } = UsualEnlargement;

    /// <summary>Returns how much a layer that fills the game's window is enlarged.</summary>
    /// <param name="inTallWindow">The layer's own enlargement.</param>
    public static float GetEnlargement(Ui ui, float inTallWindow = UsualEnlargement) => ui.IsScreenTall ? inTallWindow : 1;

    protected override void OnCreated() => FitToWindow();

    protected override void OnStep() => FitToWindow();

    void FitToWindow()
    {
        var scale = GetEnlargement(World.Ui, Enlargement);
        if (Object.LocalScale.X == scale)
            return;

        // before the enlargement, the layer must be smaller than its parent, so that it exactly fills it afterwards. 1 is the parent's size
        var sizeBeforeEnlargement = 1 / scale;
        var margin = new Vector2((1 - sizeBeforeEnlargement) / 2);
        Object.LocalScale = new(scale);
        Rect.AnchorMin = margin;
        Rect.AnchorMax = Vector2.One - margin;
    }
}
