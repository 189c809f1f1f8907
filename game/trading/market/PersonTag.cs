namespace Vantor.UI;

/// <summary>Portrait and name of the player who owns a deal or has accepted it.</summary>
public sealed class PersonTag : Component
{
    public const float Height = 34;

    public Image face = null!;
    public Text nameText = null!;

    AddressableAsset<Picture>? picture;

    public static PersonTag Build(SceneObject parent, float width)
    {
        var tag = parent.Child("person").Sized(width, Height);
        tag.Rect!.SizeDelta = new(width, Height);
        tag.Painted(Theme.Pill);
        var disc = tag.Child("face").Pinned(new(0, 0.5f), new(Height));
        disc.Painted(Theme.Disc);
        var face = disc.Picture(null, Height);
        face.Style = People.OnDisc(Height);
        face.Object.Pinned(new(0.5f), new(Height));
        var name = tag.Text("", Theme.OnGlass with { Size = 14, MinSize = 8, Align = TextAlign.Left });
        name.Object.Filling();
        (name.Rect.OffsetMin, name.Rect.OffsetMax) = (new(Height + 5, 2), new(-Theme.Gap, -2));
        return tag.Add<PersonTag>(one => (one.face, one.nameText) = (face, name));
    }

    public void Fill(NegotiationSaveData deal)
    {
        nameText.Content = PlayerName.Of(deal.username);
        Load(deal.avatarIndex).Forget();
    }

    async Task Load(int avatarIndex) => picture = await HelperCore.LoadCharacter(avatarIndex, face, picture);
}
