namespace Vantor.UI;

/// <summary>Shows a bought item with its name. The item then flies to a label with the number of the player's items, which appears for a moment.</summary>
static class BoughtItemFlight
{
    /// <summary>How long the item moves towards the middle of the screen, stays there, and then flies to the label.</summary>
    const float ArrivalSeconds = 0.35f, ViewSeconds = 0.75f, FlightSeconds = 0.6f;

    /// <summary>The time from the start until the item is in the player's inventory.</summary>
    public const float TotalSeconds = ArrivalSeconds + ViewSeconds + FlightSeconds;

    /// <summary>How far below the middle of the screen the player looks at the item. There, it covers no face.</summary>
    const float ViewDistanceBelowMiddle = 185;

    const float PictureSize = 190, ScaleAtStart = 0.5f, ScaleAtLabel = 0.2f, NameWidth = 300, NameHeight = 38;
    const float GrowSeconds = 0.2f, LabelSeconds = 0.8f, LabelWidth = 140;

    /// <param name="layer">The parent of the picture and the label. It must stay visible until both have disappeared.</param>
    /// <param name="from">Where the item is on the screen.</param>
    /// <param name="placeLabel">Places the label with the number of items.</param>
    public static void Start(SceneObject layer, string itemConfigId, Vector2 from, Action<SceneObject> placeLabel)
    {
        var (label, countText) = AddItemCountLabel(layer);
        placeLabel(label);

        // the rewards for the purchase appear one label's width to the left of the label
        var pixelsPerUnit = layer.WorldScale.X;
        var rewardPosition = label.Rect!.WorldBounds.Centre + new Vector2(-LabelWidth, 0) * pixelsPerUnit;
        Send(new TriggerNextRewardScreenPosition(rewardPosition));

        // the item first moves to the place where the player can look at it. The picture is built there, and then placed at the start
        var picture = AddPictureWithName(layer, itemConfigId);
        var viewPosition = picture.Position;
        picture.Position = new(from, 0);
        picture.LocalScale = new(ScaleAtStart);
        picture.TweenPosition(viewPosition, ArrivalSeconds, Ease.QuadOut);
        picture.TweenScale(Vector3.One, ArrivalSeconds, Ease.BackOut);

        // after a while, it flies from there to the label, which then counts it
        const float departureSeconds = ArrivalSeconds + ViewSeconds;
        picture.TweenPosition(label.Position, FlightSeconds, Ease.QuadInOut, delay: departureSeconds);
        picture.TweenScale(new(ScaleAtLabel), FlightSeconds, Ease.QuadIn, delay: departureSeconds).OnEnd = () =>
        {
            picture.Destroy();
            countText.Content = FormatItemCount(GameData.Inventory.itemsData.Count);
        };
    }

    /// <summary>Adds the item's picture, with its name below, at the place where the player looks at it.</summary>
    static SceneObject AddPictureWithName(SceneObject layer, string itemConfigId)
    {
        var image = layer.AddEmptyPicture(PictureSize);
        image.Picture = Icons.GetModelPicture(itemConfigId);
        var picture = image.Object.PinAt(Anchor.Centre, size: new(PictureSize), offset: new(0, -ViewDistanceBelowMiddle));

        var name = picture.AddChild("name").PinAt(Anchor.Bottom, size: new(NameWidth, NameHeight), offset: new(0, -NameHeight));
        name.AddBackground(Theme.Pill);
        name.AddText(StringTables.Get(TextTables.Items, itemConfigId), Theme.TextOnGlass).FillParent(Theme.SpacingXS);
        return picture;
    }

    /// <summary>Adds the label with the number of the player's items. It disappears by itself, some time after the item has arrived.</summary>
    static (SceneObject Label, Text CountText) AddItemCountLabel(SceneObject layer)
    {
        // the inventory already contains the new item, but the label counts it only when it arrives
        var countBefore = Math.Max(0, GameData.Inventory.itemsData.Count - 1);
        var (label, countText) = layer.AddAmountPill("inventory", LabelWidth, amount: FormatItemCount(countBefore));

        label.LocalScale = default;
        label.TweenScale(Vector3.One, GrowSeconds, Ease.BackOut).OnEnd = DisappearAfterFlight;
        return (label, countText);

        void DisappearAfterFlight() =>
            label.TweenScale(default, GrowSeconds, Ease.QuadIn, delay: TotalSeconds + LabelSeconds).OnEnd = label.Destroy;
    }

    static string FormatItemCount(int count) => $"{count}/{GameData.Inventory.itemsLimitCount}";
}
