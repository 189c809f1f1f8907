namespace Vantor;

/// <summary>How a slot of the counter looks: with a cushion for the player's items, for sale, or locked.</summary>
public enum CounterSlotKind
{
    Cushion,
    ForSale,
    Locked,
}

/// <summary>One slot of the counter in the room: its cushion or glass dome, the item in it, and the buyer in front of it.</summary>
public sealed class CounterSlot : Component
{
    const float CushionTop = 0.15f, DropHeight = 0.7f, DropSeconds = 0.24f, BounceHeight = 0.07f, MaxTurn = 14;

    /// <summary>Transparency of the glass, from 0 to 1.</summary>
    const float GlassTransparency = 0.4f;

    ModelView stand = null!, glass = null!;
    PawnshopBuyer buyer = null!, lastBuyer = null!;
    ItemView? itemView;
    string offerId = "";

    /// <summary>The point from which the coins of a sale fly.</summary>
    public Vector3 CoinOrigin => Object.Position + new Vector3(0, CushionTop + 0.2f, 0);

    public static CounterSlot Build(SceneObject place, PawnshopDoor door) => place.Add<CounterSlot>(one =>
    {
        one.stand = new SceneObject("stand", place).Add<ModelView>();
        one.glass = new SceneObject("glass", place).Add<ModelView>(static view => view.CastsShadow = false);
        one.buyer = PawnshopBuyer.Build(place, door);
        one.lastBuyer = PawnshopBuyer.Build(place, door);
    });

    public void Show(CounterSlotKind kind)
    {
        stand.ModelName = kind == CounterSlotKind.Cushion ? "pawn_cushion" : "pawn_dome";
        stand.State = kind == CounterSlotKind.Locked ? "locked" : "";
        glass.ModelName = kind == CounterSlotKind.Cushion ? "" : "pawn_glass";
        glass.WalkedDistance = GlassTransparency;
    }

    /// <summary>Shows an item on the cushion, or nothing for null.</summary>
    public void ShowItem(RuntimeItemData? item)
    {
        if (itemView?.itemData?.playerItemId == item?.playerItemId)
            return;
        itemView?.Object.Destroy();
        itemView = null;
        if (item is null)
            return;
        var model = ItemModelFactory.Build(Object,
            ModelLibrary.Content.Exists(item.itemConfigId) ? item.itemConfigId : "box_collection", static one => one.Add<ItemView>());
        ItemModelFactory.ScaleAndTurn(model, MathF.Min(0.86f, 0.58f + 0.03f * item.Kind.size));
        model.LocalAngles = new(0, MaxTurn * (2 * World.Random.NextSingle() - 1), 0);
        itemView = model.Get<ItemView>()!;
        itemView.SetItemData(item, hidden: false);
        StartRoutine("drop", Drop(model));
    }

    static IEnumerator Drop(SceneObject item)
    {
        var rest = ItemModelFactory.GetPositionOnSurface(item, CushionTop);
        item.LocalPosition = rest + new Vector3(0, DropHeight, 0);
        yield return item.TweenLocalPosition(rest, DropSeconds, Ease.QuadIn);
        yield return item.TweenLocalPosition(rest + new Vector3(0, BounceHeight, 0), DropSeconds / 3, Ease.QuadOut);
        yield return item.TweenLocalPosition(rest, DropSeconds / 3, Ease.QuadIn);
    }

    /// <summary>Calls the buyer of an offer, unless he is already on his way or at the counter.</summary>
    public void CallBuyer(PawnshopOfferData offer, CharacterType who, int worth, Action arrived)
    {
        if (offerId == offer.offerId)
        {
            if (buyer.IsAtCounter)
                arrived();
            return;
        }
        offerId = offer.offerId;
        buyer.Leave();
        (buyer, lastBuyer) = (lastBuyer, buyer);
        buyer.Invite(who, worth, offer.priceDiff < 0 ? "thoughtful" : "happy", arrived).Forget();
    }

    /// <summary>Lets the buyer leave because his offer is over.</summary>
    public void DismissBuyer()
    {
        offerId = "";
        buyer.Leave();
    }

    /// <summary>Lets the buyer leave with the item that he has bought.</summary>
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
