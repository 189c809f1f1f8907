namespace Vantor.UI;

/// <summary>Shows random pictures of items on a door while a scene loads.</summary>
public sealed class RandomItemPictures : Component
{
    /// <summary>Positions as shares of the door's size, sizes in units, and angles in degrees.</summary>
    static readonly (Vector2 Spot, float Size, float Tilt)[] picturePositions =
    [
        (new(0.13f, 0.72f), 190, 12), (new(0.3f, 0.3f), 170, -9), (new(0.1f, 0.2f), 150, 6),
        (new(0.87f, 0.7f), 190, -11), (new(0.7f, 0.28f), 170, 8), (new(0.9f, 0.2f), 150, -5),
    ];

    readonly List<AddressableAsset<Picture>> shown = [];
    Image[] places = [];

    public static void Build(SceneObject door) => door.Add<RandomItemPictures>(one => one.places = Array.ConvertAll(picturePositions, spot =>
    {
        var place = door.Picture(null, spot.Size);
        place.Object.PinAt(spot.Spot, new(spot.Size));
        place.Rect.Pivot = new(0.5f);
        place.Object.LocalAngles = new(0, 0, spot.Tilt);
        place.Tint = Colour.White.WithAlpha(0.88f);
        // each picture has its own layer, so that the door behind it isn't redrawn
        place.Object.Add<TextureLayer>();
        return place;
    }));

    protected override void OnEnabled()
    {
        foreach (var place in places)
            place.Picture = null;
        foreach (var (place, kind) in places.Zip(DataContainers.Get<DatabaseItemsScriptable>().items.Shuffle()))
            ShowPicture(place, kind.Data.GetIconAddressableID()).Forget();
    }

    async Task ShowPicture(Image place, string address)
    {
        var picture = new AddressableAsset<Picture>(address);
        shown.Add(picture);
        if (await picture.Load() is { } loaded && shown.Contains(picture))
            place.Picture = loaded;
    }

    protected override void OnDisabled()
    {
        shown.ForEach(static picture => picture.Dispose());
        shown.Clear();
    }
}
