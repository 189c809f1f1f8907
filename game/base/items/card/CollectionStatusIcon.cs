namespace Vantor.UI.Kit;

/// <summary>The collection symbol on an item card. It is bright while the player's collections need the item, and a pale outline otherwise.</summary>
public sealed class CollectionStatusIcon : Component
{
    public static readonly IconStyles TealIconStyles = CreateStyles(Theme.Teal), OrangeIconStyles = CreateStyles(Theme.OrangeBottom);

    public BoxGraphic background = null!;
    public Image icon = null!;
    public IconStyles iconStyles;

    public bool IsItemNeeded { get; private set; }

    static IconStyles CreateStyles(Colour colour)
    {
        // bright, with a golden border and a golden shadow around it
        var needed = Theme.RoundSign with
        {
            FillColour = Colour.Lerp(colour, Colour.White, 0.18f),
            GradientBottomColour = colour,
            BorderWidth = 2.5f,
            BorderColour = Theme.GoldLight,
            ShadowWidth = 9,
            ShadowOffset = 0,
            ShadowColour = Theme.GoldFrame,
        };
        var unneeded = Theme.RoundSign with { FillColour = Colour.White.WithAlpha(0.45f), BorderColour = colour.WithAlpha(0.5f), ShadowWidth = 0 };
        return new(needed, unneeded, UnneededIconTint: colour.WithAlpha(0.55f));
    }

    /// <summary>Shows whether the player's collections need the item.</summary>
    public void ShowItemStatus(RuntimeItemData item)
    {
        IsItemNeeded = GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);
        background.Style = IsItemNeeded ? iconStyles.NeededBackground : iconStyles.UnneededBackground;
        icon.Tint = IsItemNeeded ? Colour.White : iconStyles.UnneededIconTint;
    }

    /// <summary>Creates the symbol: an icon in the middle of a round disc.</summary>
    /// <param name="size">The diameter of the disc.</param>
    public static SceneObject Build(SceneObject parent, string iconName, IconStyles styles, float size)
    {
        var disc = parent.AddChild(iconName).SetSize(size, size);
        disc.Rect!.SizeDelta = new(size);
        var background = disc.AddBackground(styles.NeededBackground);

        var iconSize = size * 0.62f;
        var icon = disc.AddIcon(iconName, iconSize);
        icon.PinAt(Anchor.Centre, size: new(iconSize));

        disc.Add<CollectionStatusIcon>(status =>
        {
            status.background = background;
            status.icon = icon;
            status.iconStyles = styles;
        });
        return disc;
    }

    public readonly record struct IconStyles(BoxStyle NeededBackground, BoxStyle UnneededBackground, Colour UnneededIconTint);
}
