namespace Vantor;

/// <summary>A buyer who walks through the door to a slot on the counter, looks at its item, and leaves again.</summary>
public sealed class PawnshopBuyer : Component
{
    const float WalkSpeed = 6.5f, MinWalkSeconds = 0.8f, StepsInMetre = 1.1f, StepHeight = 0.06f, Before = -1.3f, ShakeSeconds = 0.9f;

    /// <summary>Model state with one hand held out: for the handshake, and then to carry the item.</summary>
    const string HandOutState = "act_deal";

    /// <summary>Position of the buyer's hand while he holds it out.</summary>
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

    /// <summary>The bought item, which the buyer carries away under his arm.</summary>
    SceneObject? boughtItem;

    /// <summary>The shop owner's hand, which reaches over the counter for the handshake.</summary>
    SceneObject ownersHand = null!;
    string mood = "";

    public bool IsAtCounter => state == BuyerState.Here;

    public static PawnshopBuyer Build(SceneObject place, PawnshopDoor door)
    {
        var buyer = new SceneObject("buyer", place);
        buyer.ActiveSelf = false;
        return buyer.Add<PawnshopBuyer>(one =>
        {
            one.door = door;
            one.body = new SceneObject("body", buyer).Add<ModelView>(static view => view.MovesConstantly = true);
            one.ownersHand = new SceneObject("owner's hand", one.body.Object) { ActiveSelf = false };
            one.ownersHand.Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("pawn_owner_hand", true));
        });
    }

    static string GetModelName(CharacterType who) => $"character_{who}".ToLowerInvariant();

    /// <summary>Loads the buyer's model, then lets him wait outside until the door lets him in.</summary>
    /// <param name="mood">The model state at the counter, which shows what he thinks of the item.</param>
    /// <param name="arrived">Called when he stands at the counter.</param>
    public async Task Invite(CharacterType who, int worth, string mood, Action arrived)
    {
        Hide();
        (this.arrived, this.mood, state) = (arrived, mood, BuyerState.Expected);
        var model = GetModelName(who);
        await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes([(model, ""), (model, mood), (model, HandOutState)]));
        if (IsDestroyed || state != BuyerState.Expected || this.arrived != arrived)
            return;
        body.ModelName = model;
        body.State = "";
        door.AddWaiting(this, worth);
    }

    public void EnterShop()
    {
        Object.SetActive(true);
        Walk(BuyerState.Coming, door.Outside, Object.Parent!.Position with { Y = 0 } + new Vector3(0, 0, Before));
    }

    /// <summary>Sends the buyer to the door. If he has bought an item, he shakes hands first and carries it away.</summary>
    public void Leave(SceneObject? bought = null)
    {
        arrived = null;
        if (state is not (BuyerState.Coming or BuyerState.Here))
        {
            bought?.Destroy();
            if (state == BuyerState.Expected)
                Hide();
            return;
        }
        boughtItem = bought;
        body.State = bought is null ? "" : HandOutState;
        if (bought is null)
            Walk(BuyerState.Going, Object.Position, door.Outside);
        else
            (state, walked) = (BuyerState.Dealing, 0);
    }

    /// <summary>Hides the buyer and removes him from those who wait outside.</summary>
    void Hide()
    {
        door.RemoveWaiting(this);
        boughtItem?.Destroy();
        (boughtItem, state) = (null, BuyerState.Away);
        Object.SetActive(false);
    }

    void Walk(BuyerState way, Vector3 from, Vector3 to)
    {
        (this.state, this.from, this.to, walked) = (way, from, to, 0);
        // the way leads around the counter and the wall
        curvePoint = way == BuyerState.Coming ? new(to.X * 0.75f + from.X * 0.25f, 0, -2.9f) : new(from.X * 0.75f + to.X * 0.25f, 0, -2.9f);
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

    /// <summary>Moves the buyer and the owner's hand: he leans over the counter, and they shake hands three times.</summary>
    void ShakeHands()
    {
        walked += World.Time.Delta / ShakeSeconds;
        var lean = MathF.Sin(MathF.Min(1, walked) * MathF.PI);
        body.Object.LocalAngles = new(4 + 9 * lean + 5 * lean * MathF.Sin(walked * 6 * MathF.PI), 0, 0);
        var reach = MathF.Min(1, 6 * MathF.Min(walked, 1 - walked));
        ownersHand.SetActive(reach > 0);
        ownersHand.LocalPosition = handPosition + new Vector3(0.1f, -0.5f, 0.7f) * (1 - reach);
        // moves the item aside, out of the way of the hands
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
        var share = Ease.QuadInOut.At(MathF.Min(1, walked));
        var place = Vector3.Lerp(Vector3.Lerp(from, curvePoint, share), Vector3.Lerp(curvePoint, to, share), share);
        var ahead = Vector3.Lerp(curvePoint - from, to - curvePoint, share);
        var step = MathF.Abs(MathF.Sin(share * metres * StepsInMetre * MathF.PI)) * StepHeight;
        Object.Position = place + new Vector3(0, step, 0);
        // at the end of his way the buyer turns to the counter
        var turn = MathF.Atan2(ahead.X, ahead.Z) * 180 / MathF.PI;
        body.Object.LocalAngles = new(0, state == BuyerState.Coming ? turn * (1 - share) : turn, 0);
        if (boughtItem is { IsDestroyed: false })
            boughtItem.Position = Vector3.Lerp(boughtItem.Position,
                place + Vector3.Transform(new(-0.3f, 1.02f, 0.5f), Maths.FromAngles(body.Object.LocalAngles)), MathF.Min(1, World.Time.Delta * 9));
        if (walked >= 1)
            Arrive();
    }

    void Arrive()
    {
        if (state == BuyerState.Coming)
        {
            state = BuyerState.Here;
            body.State = mood;
            var told = arrived;
            arrived = null;
            told?.Invoke();
        }
        else
            Hide();
    }

    /// <summary>Lets the waiting buyer lean forward a little and breathe.</summary>
    void UpdateWaiting()
    {
        var time = (float)World.Time.Now + Object.Parent!.LocalPosition.X;
        body.Object.LocalScale = new(1, 1 + 0.007f * MathF.Sin(time * 2.1f), 1);
        body.Object.LocalAngles = new(5 + 1.5f * MathF.Sin(time * 0.9f), 5 * MathF.Sin(time * 0.6f), 0);
    }
}
