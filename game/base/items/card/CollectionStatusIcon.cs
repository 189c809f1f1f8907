namespace Vantor.UI.Kit;

/// <summary>The collection symbol on an item card. It is bright while the player's collections need the item, and a pale outline otherwise.</summary>
public sealed class CollectionStatusIcon : Component
{
    public readonly record struct IconStyles(BoxStyle Shining, BoxStyle Pale, Colour PaleSign);

    public static readonly IconStyles Common = CreateStyles(Theme.Teal), Great = CreateStyles(Theme.OrangeBelow);

    public BoxGraphic background = null!;
    public Image icon = null!;
    public IconStyles look;

    public bool IsNeeded { get; private set; }

    static IconStyles CreateStyles(Colour colour) => new(
        Theme.Sign with
        {
            Fill = Colour.Lerp(colour, Colour.White, 0.18f), FillBelow = colour, Border = 2.5f, BorderColour = Theme.GoldLight,
            Shadow = 9, ShadowDrop = 0, ShadowColour = Theme.GoldRim,
        },
        Theme.Sign with { Fill = Colour.White.WithAlpha(0.45f), BorderColour = colour.WithAlpha(0.5f), Shadow = 0 },
        colour.WithAlpha(0.55f));

    public void Show(RuntimeItemData item)
    {
        IsNeeded = DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);
        background.Style = IsNeeded ? look.Shining : look.Pale;
        icon.Tint = IsNeeded ? Colour.White : look.PaleSign;
    }

    public static SceneObject Build(SceneObject parent, string iconName, IconStyles styles, float size)
    {
        var disc = parent.Child(iconName).SetSize(size, size);
        disc.Rect!.SizeDelta = new(size);
        var ground = disc.AddBackground(styles.Shining);
        var picture = disc.Icon(iconName, size * 0.62f);
        picture.Object.PinAt(new(0.5f), new(size * 0.62f));
        disc.Add<CollectionStatusIcon>(status => (status.background, status.icon, status.look) = (ground, picture, styles));
        return disc;
    }
}
