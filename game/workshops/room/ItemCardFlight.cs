namespace Vantor;

/// <summary>Lets the picture of an item fly between its card and a machine or the storage list.</summary>
static class ItemCardFlight
{
    public const float Seconds = 0.35f;

    /// <summary>The size of the picture when it has reached the machine, in units of the layout.</summary>
    public const float PictureSize = 130;

    /// <summary>The size of the picture on the card, as a fraction of <see cref="PictureSize"/>.</summary>
    const float FirstScale = 0.6f;

    /// <summary>The time in which a collected item flies to the storage list. The list is visible again before the item arrives.</summary>
    const float StorageSeconds = WorkshopRoom.CloseUpBlendSeconds + 0.5f;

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
        var from = cardPicture.Rect.WorldBounds.Centre;
        var to = storageButton.Rect!.WorldBounds.Centre;
        ShowFlight(progress: 0);
        flyingPicture.TweenValue(static () => 0, 1, ShowFlight, StorageSeconds, Ease.Linear).OnEnd = () =>
        {
            flyingPicture.Destroy();
            Bounce(storageButton);
        };

        void ShowFlight(float progress)
        {
            // first moves down, and then sideways below the worker's feet
            const float downFraction = 0.45f, sidewaysStart = 0.35f, sizeAtButton = 0.2f;
            var downProgress = Ease.QuadInOut.GetProgress(MathF.Min(1, progress / downFraction));
            var sidewaysProgress = Ease.QuadInOut.GetProgress(MathF.Max(0, (progress - sidewaysStart) / (1 - sidewaysStart)));
            flyingPicture.Position = new(Maths.Lerp(from.X, to.X, sidewaysProgress), Maths.Lerp(from.Y, to.Y, downProgress), 0);
            flyingPicture.LocalScale = new(Maths.Lerp(1, sizeAtButton, Ease.QuadInOut.GetProgress(progress)));
        }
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
