namespace Vantor.UI.Kit;

/// <summary>The collection symbol on an item card. It is bright while the player's collections need the item, and a pale outline otherwise.</summary>
public sealed class CollectionMark : Component
{
    public readonly record struct Look(BoxStyle Shining, BoxStyle Pale, Colour PaleSign);

    public static readonly Look Common = LookOf(Theme.Teal), Great = LookOf(Theme.OrangeBelow);

    public Shape ground = null!;
    public Image sign = null!;
    public Look look;

    public bool IsShining { get; private set; }

    static Look LookOf(Colour colour) => new(
        Theme.Sign with
        {
            Fill = Colour.Lerp(colour, Colour.White, 0.18f), FillBelow = colour, Border = 2.5f, BorderColour = Theme.GoldLight,
            Shadow = 9, ShadowDrop = 0, ShadowColour = Theme.GoldRim,
        },
        Theme.Sign with { Fill = Colour.White.WithAlpha(0.45f), BorderColour = colour.WithAlpha(0.5f), Shadow = 0 },
        colour.WithAlpha(0.55f));

    public void Show(RuntimeItemData item)
    {
        IsShining = Containers.Get<RuntimeCollectionsScriptable>().PlayerData.Needs(item);
        ground.Style = IsShining ? look.Shining : look.Pale;
        sign.Tint = IsShining ? Colour.White : look.PaleSign;
    }

    public static SceneObject Build(SceneObject parent, string icon, Look look, float size)
    {
        var disc = parent.Child(icon).Sized(size, size);
        disc.Rect!.SizeDelta = new(size);
        var ground = disc.Painted(look.Shining);
        var picture = disc.Icon(icon, size * 0.62f);
        picture.Object.Pinned(new(0.5f), new(size * 0.62f));
        disc.Add<CollectionMark>(mark => (mark.ground, mark.sign, mark.look) = (ground, picture, look));
        return disc;
    }
}
