namespace Vantor.UI;

/// <summary>Shows random pictures of items on a door while a scene loads.</summary>
public sealed class RandomItemPictures : Component
{
    /// <summary>
    /// The place of each picture on the door: its position as a fraction of the door's size, its size in interface units, and its angle in degrees.
    /// </summary>
    static readonly (Vector2 Position, float Size, float Angle)[] picturePlacements =
    [
        (new(0.13f, 0.7f), 250, 12), (new(0.32f, 0.3f), 230, -9), (new(0.11f, 0.22f), 200, 6),
        (new(0.87f, 0.68f), 250, -11), (new(0.68f, 0.28f), 230, 8), (new(0.89f, 0.22f), 200, -5),
    ];

    /// <summary>The pictures that the visible door shows or is still loading. The list is empty while the door is hidden.</summary>
    readonly List<AddressableAsset<Picture>> pictureAssets = [];
    Image[] images = [];
    float secondsVisible;

    /// <summary>For each picture, the value of <see cref="secondsVisible"/> when it was loaded.</summary>
    readonly float[] loadTimes = new float[picturePlacements.Length];

    /// <summary>Moves the door. Null if the door always stays.</summary>
    CurtainTransition? movement;

    bool IsDoorOpening => movement is { hasEntered: false };

    public static void AddPicturesToLoadingScreenDoor(SceneObject door) => door.Add<RandomItemPictures>(pictures =>
        pictures.images = Array.ConvertAll(picturePlacements, placement => AddImage(door, placement.Position, placement.Size, placement.Angle)));

    /// <summary>Adds a place for a picture to the door. The picture itself is loaded each time the door appears.</summary>
    static Image AddImage(SceneObject door, Vector2 position, float size, float angle)
    {
        var image = door.AddEmptyPicture(size);
        image.PinAt(position, size: new(size));
        image.Rect.Pivot = new(0.5f);
        image.Object.LocalEulerAngles = new(0, 0, angle);
        image.Tint = Colour.White.WithAlpha(0.88f);

        // each picture has its own layer, so that the door behind it isn't painted again when the picture appears
        image.Object.Add<CachedUiLayer>();
        return image;
    }

    protected override void OnStep()
    {
        secondsVisible += World.Time.UnscaledDeltaSeconds;
        LetPicturesSwing();
        PlacePictures();
    }

    /// <summary>Lets the pictures swing, as if they hung on the door. They swing most when it has just appeared.</summary>
    void LetPicturesSwing()
    {
        const float smallestDegrees = 8, extraDegreesAtStart = 8, speed = 4.5f;
        var degrees = smallestDegrees + extraDegreesAtStart * MathF.Exp(-secondsVisible);
        for (var index = 0; index < images.Length; index++)
        {
            // they don't all swing in the same direction
            var swing = MathF.Sin(secondsVisible * speed + index * 2) * degrees;
            images[index].Object.LocalEulerAngles = new(0, 0, picturePlacements[index].Angle + swing);
        }
    }

    /// <summary>Returns by how much the pictures and the logo on a door are larger than usual. In a tall window, the door is high and everything on it would look
    /// lost.</summary>
    public static float GetEnlargement(AnchoredRect door)
    {
        const float enlargementInTallWindow = 1.4f;
        return door.Height > door.Width ? enlargementInTallWindow : 1;
    }

    /// <summary>Places the pictures so that none is cut off by the edge of the door, which can be narrow.</summary>
    void PlacePictures()
    {
        var enlargement = GetEnlargement(Rect);
        for (var index = 0; index < images.Length; index++)
        {
            var (position, size, _) = picturePlacements[index];
            images[index].Object.LocalScale = new(enlargement * GetGrowth(index));

            // half of the picture's size, and some more space because it swings
            var minDistanceFromEdge = size * enlargement * 0.6f;
            var usualX = position.X * Rect.Width;
            var largestX = MathF.Max(minDistanceFromEdge, Rect.Width - minDistanceFromEdge);
            var visibleX = Math.Clamp(usualX, minDistanceFromEdge, largestX);

            // in a tall window, the upper pictures are higher, because they would touch the larger logo
            const float extraHeightShare = 0.07f;
            var isBesideLogo = position.Y > 0.5f && Rect.Height > Rect.Width;
            var extraHeight = isBesideLogo ? Rect.Height * extraHeightShare : 0;

            // the distance from the picture's usual position, to which it is anchored
            images[index].Rect.AnchoredPosition = new(visibleX - usualX, extraHeight);
        }
    }

    /// <summary>Returns 1 for a picture that came down with the door. One that was loaded later grows from 0 to 1.</summary>
    float GetGrowth(int index)
    {
        const float lateSeconds = 0.2f, growthSeconds = 0.25f;
        var hasComeWithDoor = loadTimes[index] < lateSeconds;
        if (hasComeWithDoor)
            return 1;

        var progress = Math.Clamp((secondsVisible - loadTimes[index]) / growthSeconds, 0, 1);
        return Ease.BackOut.GetProgress(progress);
    }

    /// <summary>Chooses other pictures each time the door appears.</summary>
    protected override void OnEnabled()
    {
        secondsVisible = 0;
        foreach (var image in images)
            image.Picture = null;
        movement = Object.GetInParents<CurtainTransition>();

        var index = 0;
        foreach (var item in GameData.Items.items.Shuffle().Take(images.Length))
        {
            LoadAndShowPicture(index, item.Data.GetIconAddressableID()).Forget();
            index++;
        }
    }

    /// <summary>Loads a picture, and shows it unless the door is already opening.</summary>
    async Task LoadAndShowPicture(int index, string address)
    {
        var asset = new AddressableAsset<Picture>(address);
        pictureAssets.Add(asset);
        var picture = await asset.Load();

        var isDoorStillVisible = pictureAssets.Contains(asset);
        if (!isDoorStillVisible || IsDoorOpening || picture is null)
            return;

        images[index].Picture = picture;
        loadTimes[index] = secondsVisible;
    }

    protected override void OnDisabled()
    {
        pictureAssets.ForEach(static asset => asset.Dispose());
        pictureAssets.Clear();
    }
}
