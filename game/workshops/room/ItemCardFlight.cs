namespace Vantor;

/// <summary>Lets the picture of an item fly from its card to the lower edge of a machine, from which the item itself rises into the machine. The picture is in
/// front of the storage list, and moves below the people in the room.</summary>
static class ItemCardFlight
{
    public const float Seconds = 0.35f;

    /// <summary>The size of the picture when it has reached the machine, in units of the layout.</summary>
    public const float PictureSize = 130;

    /// <summary>The size of the picture on the card, as a fraction of <see cref="PictureSize"/>.</summary>
    const float FirstScale = 0.6f;

    /// <param name="layer">The parent of the picture. It is in front of the storage list.</param>
    public static void Start(SceneObject layer, string itemConfigId, Vector2 from, Vector2 to, float delaySeconds)
    {
        var flyingPicture = layer.AddEmptyPicture(PictureSize);
        flyingPicture.PinAt(Anchor.Centre, size: new(PictureSize));
        flyingPicture.Picture = Icons.GetModelPicture(itemConfigId);
        ShowFlight(progress: 0);
        flyingPicture.TweenValue(static () => 0, 1, ShowFlight, Seconds, Ease.Linear, delaySeconds).OnEnd = flyingPicture.Object.Destroy;

        void ShowFlight(float progress)
        {
            // first moves mostly sideways, and then up to the machine
            var x = Maths.Lerp(from.X, to.X, Ease.QuadInOut.GetProgress(progress));
            var y = Maths.Lerp(from.Y, to.Y, Ease.QuadIn.GetProgress(progress));
            flyingPicture.Object.Position = new(x, y, 0);
            flyingPicture.Object.LocalScale = new(Maths.Lerp(FirstScale, 1, progress));
        }
    }
}
