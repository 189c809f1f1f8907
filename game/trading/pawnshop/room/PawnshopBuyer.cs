namespace Vantor;

/// <summary>A buyer who walks through the door to a slot on the counter, looks at its item, and leaves again.</summary>
public sealed class PawnshopBuyer : Component
{
    const float WalkSpeed = 6.5f, MinWalkSeconds = 0.8f, StepsInMetre = 1.1f, StepHeight = 0.06f, Before = -1.3f, ShakeSeconds = 0.9f;

    /// <summary>The state of the buyer's model in which one hand is held out: to shake hands, and then to carry the item.</summary>
    const string HandOutState = "act_deal";

    /// <summary>Position of the buyer's hand during the handshake.</summary>
    static readonly Vector3 handPosition = new(-0.2f, 1.43f, 0.86f);

    enum BuyerState
    {
        Away,
        Expected,
        Coming,
        Here,
        Dealing,
        Going,
    }

    PawnshopDoor door = null!;
    ModelView body = null!;
    BuyerState state;
    Vector3 from, curvePoint, to;
    Action? arrived;
    float walked, seconds, metres;

    /// <summary>The item that the buyer has bought and carries away.</summary>
    SceneObject? boughtItem;

    /// <summary>The shop owner's hand, which reaches over the counter for the handshake.</summary>
    SceneObject ownersHand = null!;
    string mood = "";

    public bool IsAtCounter => state == BuyerState.Here;

    public static PawnshopBuyer Build(SceneObject parent, PawnshopDoor door)
    {
        var buyer = new SceneObject("buyer", parent);
        buyer.ActiveSelf = false;
        return buyer.Add<PawnshopBuyer>(component =>
        {
            component.door = door;
            component.body = new SceneObject("body", buyer).Add<ModelView>(static view => view.MovesConstantly = true);
            component.ownersHand = new SceneObject("owner's hand", component.body.Object) { ActiveSelf = false };
            component.ownersHand.Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("pawn_owner_hand", true));
        });
    }

    static string GetModelName(CharacterType buyerType) => $"character_{buyerType}".ToLowerInvariant();

    /// <summary>Loads the buyer's model, then adds the buyer to those who wait outside the door.</summary>
    /// <param name="mood">The state of the model at the counter, which shows what the buyer thinks of the item.</param>
    /// <param name="onArrived">Called when the buyer stands at the counter.</param>
    public async Task Invite(CharacterType buyerType, int itemPrice, string mood, Action onArrived)
    {
        Hide();
        (arrived, this.mood, state) = (onArrived, mood, BuyerState.Expected);
        var model = GetModelName(buyerType);
        await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes([(model, ""), (model, mood), (model, HandOutState)]));
        if (IsDestroyed || state != BuyerState.Expected || arrived != onArrived)
            return;
        body.ModelName = model;
        body.State = "";
        door.AddWaiting(this, itemPrice);
    }

    public void EnterShop()
    {
        Object.SetActive(true);
        Walk(BuyerState.Coming, door.Outside, Object.Parent!.Position with { Y = 0 } + new Vector3(0, 0, Before));
    }

    /// <summary>Lets the buyer leave the shop. A buyer who has bought an item shakes hands first and carries the item away.</summary>
    public void Leave(SceneObject? item = null)
    {
        arrived = null;
        if (state is not (BuyerState.Coming or BuyerState.Here))
        {
            item?.Destroy();
            if (state == BuyerState.Expected)
                Hide();
            return;
        }
        boughtItem = item;
        body.State = item is null ? "" : HandOutState;
        if (item is null)
            Walk(BuyerState.Going, Object.Position, door.Outside);
        else
            (state, walked) = (BuyerState.Dealing, 0);
    }

    /// <summary>Hides the buyer, and removes the buyer from those who wait outside the door.</summary>
    void Hide()
    {
        door.RemoveWaiting(this);
        boughtItem?.Destroy();
        (boughtItem, state) = (null, BuyerState.Away);
        Object.SetActive(false);
    }

    void Walk(BuyerState walkState, Vector3 from, Vector3 to)
    {
        (this.state, this.from, this.to, walked) = (walkState, from, to, 0);
        // lets the buyer walk along a curve, around the counter and the wall
        curvePoint = walkState == BuyerState.Coming ? new(to.X * 0.75f + from.X * 0.25f, 0, -2.9f) : new(from.X * 0.75f + to.X * 0.25f, 0, -2.9f);
        metres = Vector3.Distance(from, curvePoint) + Vector3.Distance(curvePoint, to);
        seconds = MathF.Max(MinWalkSeconds, metres / WalkSpeed);
        UpdateWalk();
    }

    protected override void OnStep()
    {
        if (state is BuyerState.Coming or BuyerState.Going)
            UpdateWalk();
        else if (state == BuyerState.Here)
            UpdateWaiting();
        else if (state == BuyerState.Dealing)
            ShakeHands();
    }

    /// <summary>Animates the handshake: the buyer leans over the counter, and the owner's hand reaches for the buyer's hand.</summary>
    void ShakeHands()
    {
        walked += World.Time.Delta / ShakeSeconds;
        var lean = MathF.Sin(MathF.Min(1, walked) * MathF.PI);
        body.Object.LocalAngles = new(4 + 9 * lean + 5 * lean * MathF.Sin(walked * 6 * MathF.PI), 0, 0);
        var reach = MathF.Min(1, 6 * MathF.Min(walked, 1 - walked));
        ownersHand.SetActive(reach > 0);
        ownersHand.LocalPosition = handPosition + new Vector3(0.1f, -0.5f, 0.7f) * (1 - reach);
        // moves the item out of the way of the hands
        if (boughtItem is { IsDestroyed: false })
            boughtItem.Position = Vector3.Lerp(boughtItem.Position, Object.Position + new Vector3(0.62f, 1, 0.4f), MathF.Min(1, World.Time.Delta * 9));
        if (walked < 1)
            return;
        body.Object.LocalAngles = default;
        Walk(BuyerState.Going, Object.Position, door.Outside);
    }

    void UpdateWalk()
    {
        walked += World.Time.Delta / seconds;
        var progress = Ease.QuadInOut.At(MathF.Min(1, walked));
        var position = Vector3.Lerp(Vector3.Lerp(from, curvePoint, progress), Vector3.Lerp(curvePoint, to, progress), progress);
        var direction = Vector3.Lerp(curvePoint - from, to - curvePoint, progress);
        var step = MathF.Abs(MathF.Sin(progress * metres * StepsInMetre * MathF.PI)) * StepHeight;
        Object.Position = position + new Vector3(0, step, 0);
        // turns the buyer in the direction of the walk; on the way in, the buyer slowly turns towards the counter
        var turn = MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
        body.Object.LocalAngles = new(0, state == BuyerState.Coming ? turn * (1 - progress) : turn, 0);
        if (boughtItem is { IsDestroyed: false })
            boughtItem.Position = Vector3.Lerp(boughtItem.Position,
                position + Vector3.Transform(new(-0.3f, 1.02f, 0.5f), Maths.FromAngles(body.Object.LocalAngles)), MathF.Min(1, World.Time.Delta * 9));
        if (walked >= 1)
            Arrive();
    }

    void Arrive()
    {
        if (state == BuyerState.Coming)
        {
            state = BuyerState.Here;
            body.State = mood;
            var onArrived = arrived;
            arrived = null;
            onArrived?.Invoke();
        }
        else
            Hide();
    }

    /// <summary>Animates the buyer at the counter, who leans forward a little and breathes.</summary>
    void UpdateWaiting()
    {
        var time = (float)World.Time.Now + Object.Parent!.LocalPosition.X;
        body.Object.LocalScale = new(1, 1 + 0.007f * MathF.Sin(time * 2.1f), 1);
        body.Object.LocalAngles = new(5 + 1.5f * MathF.Sin(time * 0.9f), 5 * MathF.Sin(time * 0.6f), 0);
    }
}
