namespace Vantor;

/// <summary>The pawnshop's door with its bell. It lets in the waiting buyers one by one. The buyer of the most expensive item comes last. Buyers who come and
/// buyers who leave never walk at the same time, so that they don't meet in the narrow doorway.</summary>
public sealed class PawnshopDoor : Component
{
    const float SecondsBetweenBuyers = 1.9f, OpenSeconds = 1.2f, OpenAngle = -98, BellAngle = 26, BellSwingSeconds = 3;

    /// <summary>By how much <see cref="openness"/> changes in a second. The door closes more slowly than it opens.</summary>
    const float OpeningSpeed = 3.6f, ClosingSpeed = 2.4f;

    /// <summary>The middle of the doorway, on the floor.</summary>
    static readonly Vector3 threshold = new(-5.6f, 0, -4.45f);

    readonly List<(PawnshopBuyer Buyer, int ItemPrice)> waitingBuyers = [];

    /// <summary>The buyer objects of all slots, whether they are in use or not.</summary>
    readonly List<PawnshopBuyer> allBuyers = [];

    /// <summary>The part of the door that turns, without its frame.</summary>
    SceneObject doorLeaf = null!;
    SceneObject bell = null!;
    double nextEntryTime, closeTime, lastRingTime = double.MinValue;

    /// <summary>0 if the door is closed, 1 if it is wide open.</summary>
    float openness;

    /// <summary>True while somebody comes in or leaves.</summary>
    public bool IsOpen => World.Time.ScaledSeconds < closeTime;

    /// <summary>The point in the street where buyers appear and disappear, hidden by the wall to the left of the door. On the other side, they would have to
    /// walk past the window.</summary>
    public Vector3 StreetPosition => threshold + new Vector3(-2.3f, 0, -1.1f);

    /// <summary>The point in the street in front of the door.</summary>
    public Vector3 DoorstepPosition => threshold + new Vector3(0, 0, -0.7f);

    /// <summary>True while the manager walks in or out.</summary>
    public bool IsManagerWalking { get; set; }

    /// <summary>True if a buyer or the manager can walk to the street without meeting somebody.</summary>
    public bool IsWayOutFree => !IsManagerWalking && !allBuyers.Exists(static buyer => buyer.IsComing || buyer.IsLeaving);

    /// <summary>True while a buyer is in the shop.</summary>
    public bool HasBuyerInside => allBuyers.Exists(static buyer => buyer.IsInside);

    bool IsWayInFree => !IsManagerWalking && !allBuyers.Exists(static buyer => buyer.IsGoingToLeave);

    public static PawnshopDoor Build(SceneObject parent)
    {
        // the door turns around its hinges on the left, and the bell hangs at the top
        var hingePosition = threshold + new Vector3(-0.75f, 0, 0);
        var bellPosition = threshold + new Vector3(0.42f, 3.02f, 0.28f);
        var frame = PawnshopRoom.AddModelWithoutShadow(parent, "pawnshop_door_frame", threshold);
        var leaf = PawnshopRoom.AddModelWithoutShadow(parent, "pawnshop_door", hingePosition);
        var bell = parent.AddModel("pawnshop_bell", bellPosition).Object;
        return frame.Add<PawnshopDoor>(door =>
        {
            door.doorLeaf = leaf;
            door.bell = bell;
        });
    }

    public void AddBuyer(PawnshopBuyer buyer) => allBuyers.Add(buyer);

    /// <summary>Forgets a buyer object that is destroyed. Otherwise the other buyers could wait for it forever.</summary>
    public void RemoveBuyer(PawnshopBuyer buyer) => allBuyers.Remove(buyer);

    /// <summary>Adds a buyer to those who wait outside the door.</summary>
    /// <param name="itemPrice">The price of the item that this buyer wants.</param>
    public void QueueBuyerLowestPriceFirst(PawnshopBuyer buyer, int itemPrice) => waitingBuyers.Add((buyer, itemPrice));

    public void RemoveQueuedBuyer(PawnshopBuyer buyer) => waitingBuyers.RemoveAll(entry => entry.Buyer == buyer);

    /// <summary>Opens the door for a moment and rings its bell.</summary>
    public void OpenAndRing()
    {
        closeTime = World.Time.ScaledSeconds + OpenSeconds;
        lastRingTime = World.Time.ScaledSeconds;
        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);
    }

    /// <summary>Keeps the open door from closing in front of somebody who is walking through it. Call it in each step.</summary>
    public void KeepOpen()
    {
        const float secondsUntilPassed = 0.3f;
        closeTime = Math.Max(closeTime, World.Time.ScaledSeconds + secondsUntilPassed);
    }

    protected override void OnStep()
    {
        var now = World.Time.ScaledSeconds;
        if (waitingBuyers.Count > 0 && now >= nextEntryTime && IsWayInFree)
        {
            nextEntryTime = now + SecondsBetweenBuyers;
            LetNextBuyerIn();
        }

        UpdateDoor();
        SwingBell(now);
    }

    /// <summary>Lets in the buyer of the cheapest item.</summary>
    void LetNextBuyerIn()
    {
        var next = waitingBuyers.MinBy(static entry => entry.ItemPrice);
        waitingBuyers.Remove(next);

        // the buyer no longer exists if the page has been rebuilt in the meantime
        var buyer = next.Buyer;
        if (buyer.IsDestroyed)
            return;

        buyer.EnterShop();
    }

    /// <summary>Opens or closes the door a little more, until it is wide open or closed.</summary>
    void UpdateDoor()
    {
        var isOpening = IsOpen;
        var targetOpenness = isOpening ? 1 : 0;
        if (openness == targetOpenness)
            return;

        if (isOpening)
            openness = MathF.Min(1, openness + World.Time.DeltaSeconds * OpeningSpeed);
        else
            openness = MathF.Max(0, openness - World.Time.DeltaSeconds * ClosingSpeed);
        doorLeaf.LocalEulerAngles = new(0, OpenAngle * Ease.QuadInOut.GetProgress(openness), 0);
    }

    /// <summary>Swings the bell less and less for some seconds after it was rung.</summary>
    void SwingBell(double now)
    {
        var secondsSinceRing = (float)(now - lastRingTime);
        if (secondsSinceRing >= BellSwingSeconds)
            return;

        var largestAngle = BellAngle * MathF.Exp(-2 * secondsSinceRing);
        bell.LocalEulerAngles = new(0, 0, largestAngle * MathF.Sin(secondsSinceRing * 17));
    }
}
