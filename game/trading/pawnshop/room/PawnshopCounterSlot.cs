namespace Vantor;

/// <summary>The kinds of slots on the pawnshop's counter: slots with a cushion for an item, slots that the player can buy or rent, and locked slots.</summary>
public enum PawnshopCounterSlotKind
{
    Cushion,
    Purchasable,
    Locked,
}

/// <summary>One slot on the counter of the 3D room, with its cushion or glass dome, its item and its buyer.</summary>
public sealed class PawnshopCounterSlot : Component
{
    const float CushionHeight = 0.15f, DropHeight = 0.7f, DropSeconds = 0.24f, BounceHeight = 0.07f, MaxItemAngle = 14;

    /// <summary>Higher items would cover the buyer's face.</summary>
    const float MaxItemHeight = 0.48f;

    /// <summary>The name of the routine that lets an item fall on the cushion.</summary>
    const string DropRoutine = "drop";

    /// <summary>Transparency of the glass, from 0 to 1.</summary>
    const float GlassTransparency = 0.4f;

    ModelView standModel = null!, glassModel = null!;

    /// <summary>The buyers of the current offer and of the last one, who may still be leaving. Both objects are used again for later offers.</summary>
    PawnshopBuyer buyer = null!, previousBuyer = null!;
    ItemView? itemView;

    /// <summary>When the picture of the next item reaches the cushion. The item's model isn't visible before.</summary>
    double itemArrivalTime = double.MinValue;

    /// <summary>The offer whose buyer has been called; empty if there is none.</summary>
    string buyerOfferId = "";

    /// <summary>When the price of the last sold item is no longer shown above the cushion.</summary>
    double saleEndTime = double.MinValue;

    /// <summary>True from a sale until the buyer walks away with the item and the player has seen the price.</summary>
    public bool IsSaleShown => buyer.IsTakingItem || previousBuyer.IsTakingItem || World.Time.ScaledSeconds < saleEndTime;

    /// <summary>The point beside the head of a buyer at the counter, where the buyer's speech balloon begins.</summary>
    public SceneObject SpeechBalloonPoint { get; private set; } = null!;

    /// <summary>The point in front of the counter from which the coins fly to the player after a sale. The price appears there, below the buyer.</summary>
    public Vector3 CoinFlightStartPosition => Object.Position + new Vector3(0, -0.35f, 0.2f);

    /// <summary>The middle of an item on the cushion.</summary>
    public Vector3 ItemPosition => Object.Position + new Vector3(0, CushionHeight + MaxItemHeight / 2, 0);

    public Vector3 BuyerHeadPosition => Object.Position + new Vector3(0, 0.66f, PawnshopBuyer.CounterOffset);

    public static PawnshopCounterSlot Build(SceneObject slotObject, PawnshopDoor door) => slotObject.Add<PawnshopCounterSlot>(slot =>
    {
        slot.standModel = new SceneObject("stand", slotObject).Add<ModelView>();
        slot.glassModel = new SceneObject("glass", slotObject).Add<ModelView>(static view => view.CastsShadow = false);
        slot.SpeechBalloonPoint = new SceneObject("mouth", slotObject) { LocalPosition = new(0.37f, 0.66f, PawnshopBuyer.CounterOffset) };
        slot.buyer = PawnshopBuyer.Build(slotObject, door);
        slot.previousBuyer = PawnshopBuyer.Build(slotObject, door);
    });

    /// <summary>Shows a cushion for an item, or a glass dome over a slot that the player can't use yet.</summary>
    public void SetSlotKind(PawnshopCounterSlotKind kind)
    {
        var hasCushion = kind == PawnshopCounterSlotKind.Cushion;
        var standName = hasCushion ? "pawn_cushion" : "pawn_dome";
        var hadStand = standModel.ModelName.Length > 0;
        var isStandReplaced = hadStand && standModel.ModelName != standName;
        standModel.ModelName = standName;
        if (isStandReplaced)
            LetStandGrow();

        standModel.ModelStateName = kind == PawnshopCounterSlotKind.Locked ? "locked" : "";
        glassModel.ModelName = hasCushion ? "" : "pawn_glass";
        glassModel.Transparency = GlassTransparency;
    }

    void LetStandGrow()
    {
        standModel.Object.LocalScale = new(0.5f);
        standModel.Object.TweenScale(Vector3.One, seconds: 0.35f, Ease.BackOut);
    }

    /// <summary>Shows an item on the cushion; null removes the item.</summary>
    public void ShowItem(RuntimeItemData? item)
    {
        var isAlreadyShown = itemView?.itemData?.playerItemId == item?.playerItemId;
        if (isAlreadyShown)
            return;

        if (itemView is not null)
            LetItemDisappear(itemView.Object);
        itemView = null;
        if (item is not null)
            DropItemOnCushion(item);
    }

    void LetItemDisappear(SceneObject item)
    {
        StopFall(item);
        item.TweenScale(item.LocalScale * 0.1f, seconds: 0.15f, Ease.QuadIn).OnEnd = item.Destroy;
    }

    /// <summary>Ends the animation in which an item falls on the cushion.</summary>
    void StopFall(SceneObject item)
    {
        StopRoutine(DropRoutine);
        World.Tweens.Kill(item);
    }

    /// <summary>Shows the next item only when its picture has flown to the cushion.</summary>
    public void LetNextItemArriveIn(float seconds) => itemArrivalTime = World.Time.ScaledSeconds + seconds;

    void DropItemOnCushion(RuntimeItemData item)
    {
        var model = BuildItemModel(item);
        itemView = model.Get<ItemView>()!;
        itemView.SetItemData(item, hidden: false);
        var secondsUntilArrival = (float)(itemArrivalTime - World.Time.ScaledSeconds);
        StartRoutine(DropRoutine, secondsUntilArrival > 0 ? AnimateArrival(model, secondsUntilArrival) : AnimateDrop(model));
    }

    /// <summary>Builds the item's model in a size that fits on the cushion.</summary>
    SceneObject BuildItemModel(RuntimeItemData item)
    {
        // an item without a model of its own is shown as a box
        var modelName = ModelLibrary.Shared.ContainsModel(item.itemConfigId) ? item.itemConfigId : "box_collection";
        var model = ItemModelFactory.BuildItemModel(Object, modelName, static modelObject => modelObject.Add<ItemView>());

        // larger items are shown longer, up to the size of the cushion
        var lengthInMetres = MathF.Min(0.86f, 0.7f + 0.03f * item.Definition.size);
        ItemModelFactory.ScaleAndRandomlyTurnItem(model, lengthInMetres);

        // an item that is too high for its length becomes smaller
        var height = model.Get<ModelView>()!.Model.Bounds.Size.Y * model.LocalScale.Y;
        if (height > MaxItemHeight)
            model.LocalScale *= MaxItemHeight / height;

        // items on the counter are only turned a little, so this replaces the random angle
        var fractionOfMaxAngle = 2 * World.Random.NextSingle() - 1;
        model.LocalEulerAngles = new(0, MaxItemAngle * fractionOfMaxAngle, 0);
        return model;
    }

    /// <summary>Lets an item take the place of its picture, which has flown to the cushion, and settle there.</summary>
    static IEnumerator AnimateArrival(SceneObject item, float secondsUntilArrival)
    {
        var restPosition = ItemModelFactory.GetPositionOnSurface(item, CushionHeight);
        item.LocalPosition = restPosition + new Vector3(0, BounceHeight, 0);

        // until the picture arrives, the item is too small to be seen
        const float invisibleFraction = 0.0001f;
        var fullScale = item.LocalScale;
        item.LocalScale = fullScale * invisibleFraction;
        yield return new WaitSeconds(secondsUntilArrival);

        item.LocalScale = fullScale;
        yield return item.TweenLocalPosition(restPosition, DropSeconds / 3, Ease.QuadIn);
    }

    /// <summary>Lets an item appear above the cushion, fall on it and bounce once.</summary>
    static IEnumerator AnimateDrop(SceneObject item)
    {
        // grows while it falls
        var restPosition = ItemModelFactory.GetPositionOnSurface(item, CushionHeight);
        item.LocalPosition = restPosition + new Vector3(0, DropHeight, 0);
        var fullScale = item.LocalScale;
        item.LocalScale = fullScale * 0.2f;
        item.TweenScale(fullScale, DropSeconds, Ease.QuadOut);
        yield return item.TweenLocalPosition(restPosition, DropSeconds, Ease.QuadIn);

        var bouncePosition = restPosition + new Vector3(0, BounceHeight, 0);
        yield return item.TweenLocalPosition(bouncePosition, DropSeconds / 3, Ease.QuadOut);
        yield return item.TweenLocalPosition(restPosition, DropSeconds / 3, Ease.QuadIn);
    }

    /// <summary>Lets the buyer of an offer come to the counter, unless this buyer has already been called.</summary>
    /// <param name="isCovered">True if a popup covers the counter. The new buyer then takes the place of the last one at once.</param>
    /// <param name="onReachedCounter">Called when the buyer stands at the counter.</param>
    public void CallBuyer(PawnshopOfferData offer, CharacterType buyerType, int itemPrice, bool isCovered, Action onReachedCounter)
    {
        var isAlreadyCalled = buyerOfferId == offer.offerId;
        if (isAlreadyCalled)
        {
            if (buyer.IsAtCounter)
                onReachedCounter();
            return;
        }

        buyerOfferId = offer.offerId;
        var mood = offer.priceDiff < 0 ? "thoughtful" : "happy";
        if (isCovered)
        {
            buyer.AppearAtCounter(buyerType, mood, onReachedCounter).Forget();
            return;
        }

        // while the buyer of the last offer is still on the way out, the next one needs the other of the two buyer objects
        buyer.LeaveShop();
        if (!buyer.IsAway)
            (buyer, previousBuyer) = (previousBuyer, buyer);
        buyer.JoinQueueOutside(buyerType, itemPrice, mood, onReachedCounter).Forget();
    }

    public bool IsBuyerAtCounter => buyer.IsAtCounter;

    /// <summary>Lets the buyer at the counter be surprised for a moment, because the player hasn't accepted the offer.</summary>
    public void SurpriseBuyer() => buyer.BeSurprised();

    /// <summary>Lets the buyer leave without the item, because the offer is over.</summary>
    public void DismissBuyer()
    {
        buyerOfferId = "";
        buyer.LeaveShop();
    }

    /// <summary>How long it takes until the coins fly to the player if the player sells the item now.</summary>
    public float SecondsUntilPaid => buyer.SecondsUntilPaid;

    /// <summary>Lets the buyer pay, and leave with the bought item.</summary>
    public void GiveItemToBuyer()
    {
        // after the payment, the price is shown above the cushion for a moment
        const float priceSeconds = 1.1f;
        saleEndTime = World.Time.ScaledSeconds + SecondsUntilPaid + priceSeconds;
        buyerOfferId = "";

        if (itemView is not null)
            StopFall(itemView.Object);
        buyer.LeaveShop(soldItem: itemView?.Object);
        itemView = null;
    }
}
