namespace Vantor.League;

/// <summary>A plinth in the league's hall, on which the player shows an item. The lamp is on while an item stands on the plinth.</summary>
public sealed class LeaguePlinth : Component
{
    const float TopHeight = 0.6f, DropHeight = 0.55f, FlightSeconds = 0.4f, FallSeconds = 0.28f, ItemSize = 0.86f;

    /// <summary>How long it takes until an item that comes from the inventory lies on the plinth.</summary>
    public const float SecondsUntilLanded = FlightSeconds + FallSeconds;

    /// <summary>The size of an item before it falls on the plinth, as a fraction of its full size.</summary>
    const float StartScale = 0.5f, StartScaleOfFlight = 0.7f;

    /// <summary>States of the plinth's model.</summary>
    const string LampOnState = "lit", LampOffState = "";

    static readonly ParticleStyle dustStyle = ParticleStyle.Dust with
    {
        ParticlesAtStart = 12,
        StartArea = new(0.7f, 0, 0.7f),
        SpeedSpread = new(1.1f, 0.3f, 1.1f),
        SizeOverTime = new(0.12f, 0.26f, 0),
    };

    ModelView plinthModel = null!;
    SceneObject? itemModel;
    SceneObject? ribbon;
    ParticleEffect dustEffect = null!;
    string shownItemId = "";

    /// <summary>Builds an empty plinth. A cloud of dust rises from its top when an item falls on it.</summary>
    public static LeaguePlinth Build(SceneObject parent)
    {
        var plinth = parent.Add<LeaguePlinth>();
        plinth.plinthModel = new SceneObject("stand", parent).Add<ModelView>(static view => view.ModelName = "pedestal");

        var dustObject = new SceneObject("dust", parent) { LocalPosition = new(0, TopHeight, 0) };
        plinth.dustEffect = dustObject.Add<ParticleEffect>(static particles =>
        {
            particles.PlaysOnEnable = false;
            particles.Style = dustStyle;
        });
        return plinth;
    }

    /// <summary>Switches the plinth's lamp on or off. While the plinth holds an item, the lamp is always on.</summary>
    public void SwitchLamp(bool isOn)
    {
        var hasItem = itemModel is not null;
        plinthModel.ModelStateName = isOn || hasItem ? LampOnState : LampOffState;
    }

    /// <summary>Lets the item on the plinth jump once. Does nothing if the plinth is empty.</summary>
    public void LetItemJump()
    {
        if (itemModel is not null)
            StartRoutine(nameof(AnimateJump), AnimateJump(itemModel));
    }

    static IEnumerator AnimateJump(SceneObject item)
    {
        const float jumpHeight = 0.45f, riseSeconds = 0.2f;
        var position = item.LocalPosition;
        yield return item.TweenLocalPosition(position + new Vector3(0, jumpHeight, 0), riseSeconds, Ease.QuadOut);
        yield return item.TweenLocalPosition(position, riseSeconds, Ease.QuadIn);
    }

    /// <summary>Puts an item on the plinth. null removes the current item.</summary>
    /// <param name="hasWeeklyScoreBonus">True if the item gets this week's bonus. A ribbon then decorates the plinth.</param>
    /// <param name="flightStart">The position in the hall from which the item flies to the plinth. If it is null, the item falls from above.</param>
    /// <returns>True if a new item has been put there.</returns>
    public bool PlaceItemIfDifferent(RuntimeItemData? item, bool hasWeeklyScoreBonus, bool isAnimated, Vector3? flightStart)
    {
        var newItemId = item?.playerItemId ?? "";
        if (newItemId == shownItemId)
            return false;

        shownItemId = newItemId;
        RemoveItem(isAnimated);
        if (item is null)
            return false;

        itemModel = AddItemModel(item);
        plinthModel.ModelStateName = LampOnState;
        if (hasWeeklyScoreBonus)
            AddRibbon();
        if (isAnimated)
        {
            // the ribbon appears when the item has landed
            ribbon?.SetActive(false);
            var animation = flightStart is { } start ? AnimateFlight(start) : AnimateFall();
            StartRoutine(nameof(AnimateFall), animation);
        }

        return true;
    }

    /// <summary>Adds a ribbon to the front of the plinth.</summary>
    void AddRibbon()
    {
        ribbon = new SceneObject("ribbon", Object) { LocalPosition = new(0, 0.36f, 0.47f) };
        ribbon.Add<ModelView>(static view => view.ModelName = "league_ribbon");
    }

    /// <summary>Removes the item and its ribbon, and switches the lamp off.</summary>
    void RemoveItem(bool isAnimated)
    {
        // the item may still be falling
        StopRoutine(nameof(AnimateFall));
        if (isAnimated && itemModel is not null)
            ShrinkAndDestroy(itemModel);
        else
            itemModel?.Destroy();
        ribbon?.Destroy();
        itemModel = null;
        ribbon = null;
        plinthModel.ModelStateName = LampOffState;
    }

    static void ShrinkAndDestroy(SceneObject item)
    {
        const float shrinkSeconds = 0.15f;
        item.TweenScale(new(0.001f), shrinkSeconds, Ease.QuadIn).OnEnd = item.Destroy;
    }

    /// <summary>Adds the model of an item, scaled so that all items are equally large. An item without a model is shown as a box.</summary>
    SceneObject AddItemModel(RuntimeItemData item)
    {
        var itemObject = new SceneObject("find", Object);
        var hasModel = ModelLibrary.Shared.ContainsModel(item.itemConfigId);
        var view = itemObject.Add<ModelView>(created => created.ModelName = hasModel ? item.itemConfigId : "box_collection");

        itemObject.LocalScale = new(ItemSize / view.Model.Bounds.LongestSide);
        itemObject.LocalPosition = ItemModelFactory.GetPositionOnSurface(itemObject, TopHeight);

        // an item that is deep enough stands by itself
        const float minDepthToStand = 0.3f;
        var bounds = view.Model.Bounds;
        if (bounds.Size.Z < bounds.LongestSide * minDepthToStand)
            AddHolder(itemObject, bounds);
        return itemObject;
    }

    /// <summary>Adds a rod with a foot behind an item that can't stand by itself.</summary>
    static void AddHolder(SceneObject itemObject, Box3 itemBounds)
    {
        // the rod ends behind the middle of the item
        const float rodHeightFraction = 0.5f;
        var size = itemBounds.LongestSide;
        var holder = new SceneObject("holder", itemObject)
        {
            LocalPosition = new(itemBounds.Centre.X, itemBounds.Min.Y, itemBounds.Min.Z),
            LocalScale = new(size, itemBounds.Size.Y * rodHeightFraction, size),
        };
        holder.Add<ModelView>(static view => view.ModelName = "league_holder");
    }

    /// <summary>Lets the item fly to a point above the plinth, and then fall on it.</summary>
    IEnumerator AnimateFlight(Vector3 start)
    {
        var fullScale = itemModel!.LocalScale;
        var targetPosition = ItemModelFactory.GetPositionOnSurface(itemModel, TopHeight);
        var end = targetPosition + new Vector3(0, DropHeight, 0);
        plinthModel.ModelStateName = LampOffState;
        itemModel.LocalScale = fullScale * StartScaleOfFlight;
        itemModel.Position = start;
        itemModel.TweenScale(fullScale, FlightSeconds, Ease.QuadOut);
        yield return itemModel.TweenLocalPosition(end, FlightSeconds, Ease.QuadOut);
        yield return LandOnPlinth(targetPosition);
    }

    /// <summary>Lets the item fall onto the plinth from above. It grows on its way. The lamp is off until the item lies still.</summary>
    IEnumerator AnimateFall()
    {
        var targetPosition = ItemModelFactory.GetPositionOnSurface(itemModel!, TopHeight);
        plinthModel.ModelStateName = LampOffState;
        itemModel!.LocalPosition = targetPosition + new Vector3(0, DropHeight, 0);

        var fullScale = itemModel.LocalScale;
        itemModel.LocalScale = fullScale * StartScale;
        itemModel.TweenScale(fullScale, FallSeconds, Ease.QuadOut);
        yield return LandOnPlinth(targetPosition);
    }

    /// <summary>Lets the item fall from its current place onto the plinth, raise dust, and bounce once. Then switches the lamp on.</summary>
    /// <param name="targetPosition">Where the item lies when it has its full size.</param>
    IEnumerator LandOnPlinth(Vector3 targetPosition)
    {
        var item = itemModel!;
        yield return item.TweenLocalPosition(targetPosition, FallSeconds, Ease.QuadIn);

        ribbon?.SetActive(true);

        // Play creates a cloud of dust, and Stop prevents that more dust follows
        dustEffect.Play();
        dustEffect.Stop();
        HelperCore.TriggerAudio(AudioList.HAUL_ADD_ITEM);

        const float bounceHeight = 0.2f, bounceSeconds = 0.12f;
        yield return item.TweenLocalPosition(targetPosition + new Vector3(0, bounceHeight, 0), bounceSeconds, Ease.QuadOut);
        yield return item.TweenLocalPosition(targetPosition, bounceSeconds, Ease.QuadIn);
        plinthModel.ModelStateName = LampOnState;
    }

    protected override void OnDisabled()
    {
        if (itemModel is null)
            return;

        // an item that is still growing or falling is put on the plinth at once, because its animation stops now
        World.Tweens.SkipToEnd(itemModel);
        ribbon?.SetActive(true);
        itemModel.LocalPosition = ItemModelFactory.GetPositionOnSurface(itemModel, TopHeight);
        plinthModel.ModelStateName = LampOnState;
    }
}
