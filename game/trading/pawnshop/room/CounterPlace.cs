namespace Vantor;

/// <summary>What a place of the counter holds before anything lies on it.</summary>
public enum CounterStand
{
    Cushion,
    ForSale,
    Locked,
}

/// <summary>One place of the counter: its cushion, or the glass over one that isn't the player's yet; the find on it, and who stands before it.</summary>
public sealed class CounterPlace : Component
{
    const float CushionTop = 0.15f, DropHeight = 0.7f, DropSeconds = 0.24f, BounceHeight = 0.07f, MostTurn = 14;

    /// <summary>How much is seen through a glass.</summary>
    const float Clearness = 0.4f;

    ModelView stand = null!, glass = null!;
    Buyer buyer = null!, lastBuyer = null!;
    ItemView? find;
    string offerId = "";

    /// <summary>From where coins fly.</summary>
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

    /// <summary>Shows what lies on the cushion; none for nothing.</summary>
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

    /// <summary>Lets the buyer of an offer come, unless he is on his way or here.</summary>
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

    /// <summary>Nobody wants the find any more.</summary>
    public void SendAway()
    {
        offerId = "";
        buyer.Leave();
    }

    /// <summary>The buyer takes the find along.</summary>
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
