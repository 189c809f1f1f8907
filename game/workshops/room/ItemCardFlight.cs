namespace Vantor;

/// <summary>Lets the picture of an item fly from its card to a machine, or to the counter of stored items.</summary>
static class ItemCardFlight
{
    public const float Seconds = 0.35f;

    /// <summary>The size of the picture when it has reached the machine, in units of the layout.</summary>
    public const float PictureSize = 130;

    /// <summary>The size of the picture on the card, as a fraction of <see cref="PictureSize"/>.</summary>
    const float FirstScale = 0.6f;

    /// <summary>The time in which a collected item flies from its card to the counter of stored items.</summary>
    const float CollectSeconds = 0.85f;

    /// <summary>Lets the picture of an item fly from the storage list to the lower edge of a machine. The item itself then rises from there into the machine.
    /// </summary>
    /// <param name="layer">The parent of the picture. It is in front of the storage list.</param>
    /// <param name="delaySeconds">The time for which the picture stays at its start.</param>
    public static void Start(SceneObject layer, string itemConfigId, Vector2 from, Vector2 to, float delaySeconds)
    {
        var flyingPicture = AddFlyingPicture(layer, itemConfigId, PictureSize);
        ShowFlight(progress: 0);
        flyingPicture.TweenValue(static () => 0, 1, ShowFlight, Seconds, Ease.Linear, delaySeconds).OnEnd = flyingPicture.Object.Destroy;

        void ShowFlight(float progress)
        {
            // first moves mostly sideways, and then up to the machine, so that it stays below the people in the room
            var x = Maths.Lerp(from.X, to.X, Ease.QuadInOut.GetProgress(progress));
            var y = Maths.Lerp(from.Y, to.Y, Ease.QuadIn.GetProgress(progress));
            flyingPicture.Object.Position = new(x, y, 0);
            flyingPicture.Object.LocalScale = new(Maths.Lerp(FirstScale, 1, progress));
        }
    }

    /// <summary>Lets the picture of a collected item fly from its card to an icon, in which it disappears.</summary>
    public static void StartFromCard(SceneObject layer, string itemConfigId, Image cardPicture, SceneObject icon, Action onArrived)
    {
        var flyingPicture = AddFlyingPicture(layer, itemConfigId, cardPicture.Rect.Size.X).Object;
        var from = cardPicture.Rect.WorldBounds.Centre;
        var to = icon.Rect!.WorldBounds.Centre;
        ShowFlight(progress: 0);
        flyingPicture.TweenValue(static () => 0, 1, ShowFlight, CollectSeconds, Ease.Linear).OnEnd = () =>
        {
            flyingPicture.Destroy();
            onArrived();
        };

        void ShowFlight(float progress)
        {
            // rises in the first part of the flight
            const float riseEnd = 0.45f;
            var riseProgress = Ease.QuadOut.GetProgress(MathF.Min(1, progress / riseEnd));
            var y = Maths.Lerp(from.Y, to.Y, riseProgress);

            // moves sideways a little later, above the worker's head
            const float sidewaysStart = 0.15f;
            var sidewaysProgress = Ease.QuadInOut.GetProgress(MathF.Max(0, (progress - sidewaysStart) / (1 - sidewaysStart)));
            var x = Maths.Lerp(from.X, to.X, sidewaysProgress);

            const float scaleAtIcon = 0.2f;
            flyingPicture.Position = new(x, y, 0);
            flyingPicture.LocalScale = new(Maths.Lerp(1, scaleAtIcon, progress));
        }
    }

    static Image AddFlyingPicture(SceneObject layer, string itemConfigId, float size)
    {
        var picture = layer.AddEmptyPicture(size);
        picture.PinAt(Anchor.Centre, size: new(size));
        picture.Picture = Icons.GetModelPicture(itemConfigId);
        return picture;
    }
}
