namespace Vantor.UI;

/// <summary>Lets the picture of a bought item fly to a label with the number of the player's items, which appears for a moment.</summary>
static class BoughtItemFlight
{
    const float FlightSeconds = 0.55f, PictureSize = 190, ScaleAtLabel = 0.2f;
    const float GrowSeconds = 0.2f, LabelSeconds = 1.4f, LabelWidth = 140;

    /// <param name="layer">The parent of the picture and the label. It stays visible when the deal's page closes.</param>
    /// <param name="from">The middle of the item's picture on the screen.</param>
    public static void Start(SceneObject layer, string itemConfigId, Vector2 from)
    {
        var label = AddItemCount(layer);

        // the rewards for the purchase appear beside the label
        var unitsToLeft = new Vector2(LabelWidth, 0);
        Send(new TriggerNextRewardScreenPosition(label.Rect!.WorldBounds.Centre - unitsToLeft * layer.WorldScale.X));

        var flyingPicture = layer.AddEmptyPicture(PictureSize);
        flyingPicture.Picture = Icons.GetModelPicture(itemConfigId);
        var picture = flyingPicture.Object.PinAt(Anchor.Centre, size: new(PictureSize));
        picture.Position = new(from, 0);
        picture.TweenPosition(label.Position, FlightSeconds, Ease.QuadInOut);
        picture.TweenScale(new(ScaleAtLabel), FlightSeconds, Ease.QuadIn).OnEnd = picture.Destroy;
    }

    /// <summary>Adds the label in the header of the list of offers, to which the player returns. There it covers no seller's name.</summary>
    static SceneObject AddItemCount(SceneObject layer)
    {
        var inventory = GameData.Inventory;
        var (label, _) = layer.AddAmountPill("inventory", LabelWidth, amount: $"{inventory.itemsData.Count}/{inventory.itemsLimitCount}");
        label.PinAt(Anchor.Bottom, size: label.Rect!.Size, offset: new(0, GlobalMarketBuyNegotiationMenu.HeaderMiddleHeight));
        label.Rect!.Pivot = Anchor.Centre;
        label.LocalScale = default;
        label.TweenScale(Vector3.One, GrowSeconds, Ease.BackOut).OnEnd =
            () => label.TweenScale(default, GrowSeconds, Ease.QuadIn, delay: LabelSeconds).OnEnd = label.Destroy;
        return label;
    }
}
