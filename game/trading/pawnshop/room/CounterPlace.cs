namespace Vantor;

/// <summary>How a slot of the counter looks: with a cushion for the player's items, for sale, or locked.</summary>
public enum CounterStand
{
    Cushion,
    ForSale,
    Locked,
}

/// <summary>One slot of the counter in the room: its cushion or glass dome, the item in it, and the buyer in front of it.</summary>
public sealed class CounterPlace : Component
{
    const float CushionTop = 0.15f, DropHeight = 0.7f, DropSeconds = 0.24f, BounceHeight = 0.07f, MostTurn = 14;

    /// <summary>Transparency of the glass, from 0 to 1.</summary>
    const float Clearness = 0.4f;

    ModelView stand = null!, glass = null!;
    Buyer buyer = null!, lastBuyer = null!;
    ItemView? find;
    string offerId = "";

    /// <summary>The point from which the coins of a sale fly.</summary>
    public Vector3 Middle => Object.Position + new Vector3(0, CushionTop + 0.2f, 0);

    public static CounterPlace Build(SceneObject place, ShopDoor door) => place.Add<CounterPlace>(one =>
    {
        one.stand = new SceneObject("stand", place).Add<ModelView>();
        one.glass = new SceneObject("glass", place).Add<ModelView>(static view => view.CastsShadow = false);
        one.buyer = Buyer.Build(place, door);
        one.lastBuyer = Buyer.Build(place, door);
    });

    public void Show(CounterStand kind)
    {
        stand.ModelName = kind == CounterStand.Cushion ? "pawn_cushion" : "pawn_dome";
        stand.State = kind == CounterStand.Locked ? "locked" : "";
        glass.ModelName = kind == CounterStand.Cushion ? "" : "pawn_glass";
        glass.Stride = Clearness;
    }

    /// <summary>Shows an item on the cushion, or nothing for null.</summary>
    public void Lay(RuntimeItemData? item)
    {
        if (find?.itemData?.playerItemId == item?.playerItemId)
            return;
        find?.Object.Destroy();
        find = null;
        if (item is null)
            return;
        var model = ItemModels.Build(Object, ModelLibrary.Content.Exists(item.itemConfigId) ? item.itemConfigId : "box_collection", static one => one.Add<ItemView>());
        ItemModels.PutDown(model, MathF.Min(0.86f, 0.58f + 0.03f * item.Kind.size));
        model.LocalAngles = new(0, MostTurn * (2 * World.Random.NextSingle() - 1), 0);
        find = model.Get<ItemView>()!;
        find.SetItemData(item, hidden: false);
        StartRoutine("drop", Drop(model));
    }

    static IEnumerator Drop(SceneObject item)
    {
        var rest = ItemModels.GetPlaceOn(item, CushionTop);
        item.LocalPosition = rest + new Vector3(0, DropHeight, 0);
        yield return item.TweenLocalPosition(rest, DropSeconds, Ease.QuadIn);
        yield return item.TweenLocalPosition(rest + new Vector3(0, BounceHeight, 0), DropSeconds / 3, Ease.QuadOut);
        yield return item.TweenLocalPosition(rest, DropSeconds / 3, Ease.QuadIn);
    }

    /// <summary>Calls the buyer of an offer, unless he is already on his way or at the counter.</summary>
    public void Call(PawnshopOfferData offer, CharacterType who, int worth, Action arrived)
    {
        if (offerId == offer.offerId)
        {
            if (buyer.IsHere)
                arrived();
            return;
        }
        offerId = offer.offerId;
        buyer.Leave();
        (buyer, lastBuyer) = (lastBuyer, buyer);
        buyer.Call(who, worth, offer.priceDiff < 0 ? "thoughtful" : "happy", arrived).Forget();
    }

    /// <summary>Lets the buyer leave because his offer is over.</summary>
    public void SendAway()
    {
        offerId = "";
        buyer.Leave();
    }

    /// <summary>Lets the buyer leave with the item that he has bought.</summary>
    public void HandOver()
    {
        offerId = "";
        StopRoutine("drop");
        if (find is not null)
            World.Tweens.Kill(find.Object);
        buyer.Leave(find?.Object);
        find = null;
    }
}
