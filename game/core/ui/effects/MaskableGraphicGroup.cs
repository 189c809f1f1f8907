namespace Vantor.UI;

/// <summary>Greys out all graphics of an object together, for example a locked card.</summary>
public class MaskableGraphicGroup : Component
{
    /// <summary>True if <see cref="isEnableGraphic"/> is applied when the object is created.</summary>
    public bool onAwake;

    public bool maskable = true;
    public bool isEnableGraphic = true;
    public Colour disableColor = new(0.5f, 0.5f, 0.5f);

    // the graphics to grey out, with their original colours; they are collected at first use, so graphics that are added later aren't included
    Dictionary<Graphic, Colour>? originalColors;

    protected override void OnCreated()
    {
        if (onAwake)
            SetActiveGraphic(isEnableGraphic);
    }

    Dictionary<Graphic, Colour> OriginalColors =>
        originalColors ??= Object.GetAllInBranch<Graphic>(withInactive: true).ToDictionary(static graphic => graphic, static graphic => graphic.Tint);

    public void SetActiveGraphic(bool enable)
    {
        isEnableGraphic = enable;
        foreach (var (graphic, colour) in OriginalColors)
            graphic.Tint = enable ? colour : colour * disableColor;
    }

    public void SetMaskable(bool enable)
    {
        if (enable == maskable)
            return;

        maskable = enable;
        foreach (var graphic in OriginalColors.Keys)
            graphic.IsCutByMasks = enable;
    }
}
