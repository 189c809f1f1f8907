namespace Vantor;

/// <summary>The kinds of slots on the pawnshop's counter: with a cushion for the player's items, for sale, or locked.</summary>
public enum CounterSlotKind
{
    Cushion,
    ForSale,
    Locked,
}

/// <summary>One slot on the counter of the 3D room, with its cushion or glass dome, its item and its buyer.</summary>
public sealed class CounterSlot : Component
{
    const float CushionTop = 0.15f, DropHeight = 0.7f, DropSeconds = 0.24f, BounceHeight = 0.07f, MaxTurn = 14;

    /// <summary>Transparency of the glass, from 0 to 1.</summary>
    const float GlassTransparency = 0.4f;

    ModelView stand = null!, glass = null!;
    PawnshopBuyer buyer = null!, lastBuyer = null!;
    ItemView? itemView;
    string offerId = "";

    /// <summary>The point from which the coins fly to the player after a sale.</summary>
    public Vector3 CoinOrigin => Object.Position + new Vector3(0, CushionTop + 0.2f, 0);

    public static CounterSlot Build(SceneObject slotObject, PawnshopDoor door) => slotObject.Add<CounterSlot>(slot =>
    {
        slot.stand = new SceneObject("stand", slotObject).Add<ModelView>();
        slot.glass = new SceneObject("glass", slotObject).Add<ModelView>(static view => view.CastsShadow = false);
        slot.buyer = PawnshopBuyer.Build(slotObject, door);
        slot.lastBuyer = PawnshopBuyer.Build(slotObject, door);
    });

    public void Show(CounterSlotKind kind)
    {
        stand.ModelName = kind == CounterSlotKind.Cushion ? "pawn_cushion" : "pawn_dome";
        stand.State = kind == CounterSlotKind.Locked ? "locked" : "";
        glass.ModelName = kind == CounterSlotKind.Cushion ? "" : "pawn_glass";
        glass.WalkedDistance = GlassTransparency;
    }

    /// <summary>Shows an item on the cushion; null removes the item.</summary>
    public void ShowItem(RuntimeItemData? item)
    {
        if (itemView?.itemData?.playerItemId == item?.playerItemId)
            return;
        itemView?.Object.Destroy();
        itemView = null;
        if (item is null)
            return;
        var model = ItemModelFactory.Build(Object,
            ModelLibrary.Content.Exists(item.itemConfigId) ? item.itemConfigId : "box_collection", static modelObject => modelObject.Add<ItemView>());
        ItemModelFactory.ScaleAndTurn(model, MathF.Min(0.86f, 0.58f + 0.03f * item.Kind.size));
        model.LocalAngles = new(0, MaxTurn * (2 * World.Random.NextSingle() - 1), 0);
        itemView = model.Get<ItemView>()!;
        itemView.SetItemData(item, hidden: false);
        StartRoutine("drop", Drop(model));
    }

    static IEnumerator Drop(SceneObject item)
    {
        var restPosition = ItemModelFactory.GetPositionOnSurface(item, CushionTop);
        item.LocalPosition = restPosition + new Vector3(0, DropHeight, 0);
        yield return item.TweenLocalPosition(restPosition, DropSeconds, Ease.QuadIn);
        yield return item.TweenLocalPosition(restPosition + new Vector3(0, BounceHeight, 0), DropSeconds / 3, Ease.QuadOut);
        yield return item.TweenLocalPosition(restPosition, DropSeconds / 3, Ease.QuadIn);
    }

    /// <summary>Lets the buyer of an offer come to the counter, unless this buyer has already been called.</summary>
    /// <param name="onArrived">Called when the buyer stands at the counter.</param>
    public void CallBuyer(PawnshopOfferData offer, CharacterType buyerType, int itemPrice, Action onArrived)
    {
        if (offerId == offer.offerId)
        {
            if (buyer.IsAtCounter)
                onArrived();
            return;
        }
        offerId = offer.offerId;
        buyer.Leave();
        (buyer, lastBuyer) = (lastBuyer, buyer);
        buyer.Invite(buyerType, itemPrice, offer.priceDiff < 0 ? "thoughtful" : "happy", onArrived).Forget();
    }

    /// <summary>Lets the buyer leave without the item, because the offer is over.</summary>
    public void DismissBuyer()
    {
        offerId = "";
        buyer.Leave();
    }

    /// <summary>Lets the buyer leave with the bought item.</summary>
    public void GiveItemToBuyer()
    {
        offerId = "";
        StopRoutine("drop");
        if (itemView is not null)
            World.Tweens.Kill(itemView.Object);
        buyer.Leave(itemView?.Object);
        itemView = null;
    }
}
