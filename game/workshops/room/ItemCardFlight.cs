namespace Vantor;

/// <summary>Lets the picture of an item fly between its card and a machine or the storage list.</summary>
static class ItemCardFlight
{
    public const float Seconds = 0.35f;

    /// <summary>The size of the picture when it has reached the machine, in units of the layout.</summary>
    public const float PictureSize = 130;

    /// <summary>The size of the picture on the card, as a fraction of <see cref="PictureSize"/>.</summary>
    const float FirstScale = 0.6f;

    /// <summary>The time in which a collected item flies to the storage list. The list appears again meanwhile.</summary>
    const float StorageSeconds = 0.9f;

    /// <summary>Lets the picture fly to the lower edge of a machine, from which the item itself rises into the machine. The picture is in front of the
    /// storage list, and moves below the people in the room.</summary>
    /// <param name="layer">The parent of the picture. It is in front of the storage list.</param>
    public static void Start(SceneObject layer, string itemConfigId, Vector2 from, Vector2 to)
    {
        var flyingPicture = AddFlyingPicture(layer, itemConfigId, PictureSize);
        ShowFlight(progress: 0);
        flyingPicture.TweenValue(static () => 0, 1, ShowFlight, Seconds, Ease.Linear).OnEnd = flyingPicture.Object.Destroy;

        void ShowFlight(float progress)
        {
            // first moves mostly sideways, and then up to the machine
            var x = Maths.Lerp(from.X, to.X, Ease.QuadInOut.GetProgress(progress));
            var y = Maths.Lerp(from.Y, to.Y, Ease.QuadIn.GetProgress(progress));
            flyingPicture.Object.Position = new(x, y, 0);
            flyingPicture.Object.LocalScale = new(Maths.Lerp(FirstScale, 1, progress));
        }
    }

    /// <summary>Lets the picture of a collected item fly from its card to the button of the storage list, which then bounces.</summary>
    public static void StartToStorage(SceneObject layer, string itemConfigId, Image cardPicture, SceneObject storageButton)
    {
        var flyingPicture = AddFlyingPicture(layer, itemConfigId, cardPicture.Rect.Size.X).Object;
        flyingPicture.Position = new(cardPicture.Rect.WorldBounds.Centre, 0);

        const float sizeAtButton = 0.2f;
        flyingPicture.TweenScale(new(sizeAtButton), StorageSeconds, Ease.QuadInOut);
        flyingPicture.TweenPosition(new(storageButton.Rect!.WorldBounds.Centre, 0), StorageSeconds, Ease.QuadInOut).OnEnd = () =>
        {
            flyingPicture.Destroy();
            Bounce(storageButton);
        };
    }

    static void Bounce(SceneObject button)
    {
        const float largestScale = 1.3f, seconds = 0.35f;
        button.LocalScale = new(largestScale);
        button.TweenScale(Vector3.One, seconds, Ease.BackOut);
    }

    static Image AddFlyingPicture(SceneObject layer, string itemConfigId, float size)
    {
        var picture = layer.AddEmptyPicture(size);
        picture.PinAt(Anchor.Centre, size: new(size));
        picture.Picture = Icons.GetModelPicture(itemConfigId);
        return picture;
    }
}
