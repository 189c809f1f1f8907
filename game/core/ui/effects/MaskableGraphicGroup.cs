namespace Vantor.UI;

/// <summary>Greys out all graphics of an object together, for example a locked card.</summary>
public class MaskableGraphicGroup : Component
{
    /// <summary>True if <see cref="isEnableGraphic"/> is applied when the object is created.</summary>
    public bool onAwake;

    public bool maskable = true;
    public bool isEnableGraphic = true;
    public Colour disableColor = new(0.5f, 0.5f, 0.5f);

    Dictionary<Graphic, Colour>? originalColors;

    protected override void OnCreated()
    {
        if (onAwake)
            SetActiveGraphic(isEnableGraphic);
    }

    /// <summary>The graphics of the object with their original colours. They are collected at first use, so those that are added later aren't
    /// included.</summary>
    Dictionary<Graphic, Colour> OriginalColors =>
        originalColors ??= Object.GetAllInBranch<Graphic>(withInactive: true).ToDictionary(static graphic => graphic, static graphic => graphic.Tint);

    /// <summary>Shows all graphics in their original colours, or greys them out if <paramref name="enable"/> is false.</summary>
    public void SetActiveGraphic(bool enable)
    {
        isEnableGraphic = enable;
        foreach (var (graphic, colour) in OriginalColors)
            graphic.Tint = enable ? colour : colour * disableColor;
    }

    /// <summary>Sets whether masks, such as the edges of a list, cut off the graphics.</summary>
    public void SetMaskable(bool enable)
    {
        if (enable == maskable)
            return;

        maskable = enable;
        var allGraphics = OriginalColors.Keys;
        foreach (var graphic in allGraphics)
            graphic.IsCutByMasks = enable;
    }
}
