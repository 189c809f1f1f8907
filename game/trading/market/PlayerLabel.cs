namespace Vantor.UI;

/// <summary>Shows the portrait and the name of the player who owns a deal or has accepted it.</summary>
public sealed class PlayerLabel : Component
{
    public const float Height = 34;

    public Image portrait = null!;
    public Text nameText = null!;

    AddressableAsset<Picture>? picture;

    public static PlayerLabel Build(SceneObject parent, float width)
    {
        var tag = parent.Child("person").SetSize(width, Height);
        tag.Rect!.SizeDelta = new(width, Height);
        tag.AddBackground(Theme.Pill);
        var disc = tag.Child("face").PinAt(new(0, 0.5f), new(Height));
        disc.AddBackground(Theme.Disc);
        var face = disc.Picture(null, Height);
        face.Style = CharacterFactory.GetDiscStyle(Height);
        face.Object.PinAt(new(0.5f), new(Height));
        var name = tag.Text("", Theme.TextOnGlass with { Size = 14, MinSize = 8, Align = TextAlign.Left });
        name.Object.FillParent();
        (name.Rect.OffsetMin, name.Rect.OffsetMax) = (new(Height + 5, 2), new(-Theme.SpacingXS, -2));
        return tag.Add<PlayerLabel>(label => (label.portrait, label.nameText) = (face, name));
    }

    public void Fill(NegotiationSaveData deal)
    {
        nameText.Content = PlayerNameText.GetDisplayName(deal.username);
        Load(deal.avatarIndex).Forget();
    }

    async Task Load(int avatarIndex) => picture = await HelperCore.LoadCharacter(avatarIndex, portrait, picture);
}
