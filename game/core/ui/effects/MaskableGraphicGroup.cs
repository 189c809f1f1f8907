namespace Vantor.UI;

/// <summary>Greys out everything on an object together: a locked card, an item that is not to be had.</summary>
public class MaskableGraphicGroup : Component
{
    /// <summary>Shows <see cref="isEnableGraphic"/> from the start.</summary>
    public bool onAwake;

    public bool maskable = true;
    public bool isEnableGraphic = true;
    public Colour disableColor = new(0.5f, 0.5f, 0.5f);

    // taken at the first use; what comes later is left alone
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
            graphic.Maskable = enable;
    }
}
