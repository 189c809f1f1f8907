namespace Vantor.UI;

/// <summary>Shows the portrait and the name of the player who owns a deal or has accepted it.</summary>
public sealed class DealPartnerLabel : Component
{
    public const float LabelHeight = 34;

    public Image portrait = null!;
    public Text nameText = null!;

    AddressableAsset<Picture>? picture;

    public static DealPartnerLabel Build(SceneObject parent, float width)
    {
        var root = parent.AddChild("person").SetFixedSize(width, LabelHeight);
        root.AddBackground(Theme.Pill);

        var disc = root.AddChild("face").PinAt(Anchor.Left, size: new(LabelHeight));
        disc.AddBackground(Theme.Disc);
        var portrait = disc.AddEmptyPicture(LabelHeight);
        portrait.Style = CharacterFactory.GetRoundPortraitStyle(LabelHeight);
        portrait.PinAt(Anchor.Centre, size: new(LabelHeight));

        // the name begins to the right of the portrait
        var name = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 8, Align = TextAlign.Left });
        name.FillParent();
        name.Rect.OffsetMin = new(LabelHeight + 5, 2);
        name.Rect.OffsetMax = new(-Theme.SpacingXS, -2);

        return root.Add<DealPartnerLabel>(label =>
        {
            label.portrait = portrait;
            label.nameText = name;
        });
    }

    public void ShowDealPartner(NegotiationSaveData deal)
    {
        nameText.Content = PlayerNameText.GetDisplayName(deal.username);
        LoadPortrait(deal.avatarIndex).Forget();
    }

    async Task LoadPortrait(int avatarIndex) => picture = await HelperCore.LoadCharacter(avatarIndex, portrait, picture);
}
