namespace Vantor;

/// <summary>The pawnshop's door with its bell. It lets in the waiting buyers one by one. The buyer of the most expensive item comes last.</summary>
public sealed class PawnshopDoor : Component
{
    const float SecondsBetweenBuyers = 0.7f, OpenSeconds = 0.9f, OpenAngle = -74, BellAngle = 26;

    static readonly Vector3 threshold = new(-5.6f, 0, -4.45f);

    readonly List<(PawnshopBuyer Buyer, int Worth)> waitingBuyers = [];
    SceneObject doorLeaf = null!, bell = null!;
    double nextEntryTime, closeTime, lastRingTime = double.MinValue;
    float openness;

    /// <summary>True while the character who manages the pawnshop holds the door open.</summary>
    public bool IsHeldOpen { get; set; }

    /// <summary>The point in the street where buyers appear and disappear.</summary>
    public Vector3 StreetPosition => threshold + new Vector3(0, 0, -0.7f);

    public static PawnshopDoor Build(SceneObject parent)
    {
        var frame = Part("pawnshop_door_frame", threshold);
        var leaf = Part("pawnshop_door", threshold + new Vector3(-0.75f, 0, 0));
        var bell = Part("pawnshop_bell", threshold + new Vector3(0.42f, 3.02f, 0.28f));
        return frame.Add<PawnshopDoor>(door =>
        {
            door.doorLeaf = leaf;
            door.bell = bell;
        });

        SceneObject Part(string modelName, Vector3 position)
        {
            var part = new SceneObject(modelName, parent) { LocalPosition = position };
            part.Add<ModelView>(view => view.ModelName = modelName);
            return part;
        }
    }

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

    protected override void OnStep()
    {
        var now = World.Time.ScaledSeconds;
        if (waitingBuyers.Count > 0 && now >= nextEntryTime)
        {
            nextEntryTime = now + SecondsBetweenBuyers;
            LetNextBuyerIn();
        }

        UpdateDoorAndBell(now);
    }

    void LetNextBuyerIn()
    {
        var next = 0;
        for (var index = 1; index < waitingBuyers.Count; index++)
            if (waitingBuyers[index].Worth < waitingBuyers[next].Worth)
                next = index;
        var buyer = waitingBuyers[next].Buyer;
        waitingBuyers.RemoveAt(next);

        // ignores a buyer that no longer exists, because the page has been rebuilt in the meantime
        if (buyer.IsDestroyed)
            return;

        OpenAndRing();
        buyer.EnterShop();
    }

    void UpdateDoorAndBell(double now)
    {
        var targetOpenness = IsHeldOpen || now < closeTime ? 1 : 0;
        if (openness != targetOpenness)
        {
            openness = targetOpenness > openness
                ? MathF.Min(1, openness + World.Time.DeltaSeconds * 5)
                : MathF.Max(0, openness - World.Time.DeltaSeconds * 2.4f);
            doorLeaf.LocalEulerAngles = new(0, OpenAngle * Ease.QuadInOut.GetProgress(openness), 0);
        }

        var secondsSinceRing = (float)(now - lastRingTime);
        if (secondsSinceRing < 3)
            bell.LocalEulerAngles = new(0, 0, BellAngle * MathF.Exp(-2 * secondsSinceRing) * MathF.Sin(secondsSinceRing * 17));
    }
}
