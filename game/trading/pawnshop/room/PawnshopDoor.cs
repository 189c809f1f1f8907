namespace Vantor;

/// <summary>The pawnshop's door with its bell. It lets in the waiting buyers one by one. The buyer of the most expensive item comes last.</summary>
public sealed class PawnshopDoor : Component
{
    const float SecondsBetweenBuyers = 0.7f, OpenSeconds = 0.9f, OpenAngle = -74, BellAngle = 26;

    static readonly Vector3 threshold = new(-5.6f, 0, -4.45f);

    readonly List<(PawnshopBuyer Buyer, int Worth)> outside = [];
    SceneObject leaf = null!, bell = null!;
    double nextAt, closesAt, rungAt = double.MinValue;
    float openness;

    /// <summary>True while the manager holds the door open.</summary>
    public bool IsHeldOpen { get; set; }

    /// <summary>The point in the street where buyers appear and disappear.</summary>
    public Vector3 Outside => threshold + new Vector3(0, 0, -0.7f);

    public static PawnshopDoor Build(SceneObject parent)
    {
        var frame = Part("pawnshop_door_frame", threshold);
        var (leaf, bell) = (Part("pawnshop_door", threshold + new Vector3(-0.75f, 0, 0)), Part("pawnshop_bell", threshold + new Vector3(0.42f, 3.02f, 0.28f)));
        return frame.Add<PawnshopDoor>(door =>
        {
            door.leaf = leaf;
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
    public void AddWaiting(PawnshopBuyer buyer, int itemPrice) => outside.Add((buyer, itemPrice));

    public void RemoveWaiting(PawnshopBuyer buyer) => outside.RemoveAll(entry => entry.Buyer == buyer);

    /// <summary>Opens the door for a moment and rings its bell.</summary>
    public void Open()
    {
        closesAt = World.Time.Now + OpenSeconds;
        rungAt = World.Time.Now;
        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);
    }

    protected override void OnStep()
    {
        var now = World.Time.Now;
        if (outside.Count > 0 && now >= nextAt)
        {
            nextAt = now + SecondsBetweenBuyers;
            LetNextIn();
        }
        UpdateDoorAndBell(now);
    }

    void LetNextIn()
    {
        var next = 0;
        for (var index = 1; index < outside.Count; index++)
            if (outside[index].Worth < outside[next].Worth)
                next = index;
        var buyer = outside[next].Buyer;
        outside.RemoveAt(next);
        // ignores a buyer that no longer exists, because the page was built anew in the meantime
        if (buyer.IsDestroyed)
            return;
        Open();
        buyer.EnterShop();
    }

    void UpdateDoorAndBell(double now)
    {
        var targetOpenness = IsHeldOpen || now < closesAt ? 1 : 0;
        if (openness != targetOpenness)
        {
            openness = targetOpenness > openness ? MathF.Min(1, openness + World.Time.Delta * 5) : MathF.Max(0, openness - World.Time.Delta * 2.4f);
            leaf.LocalAngles = new(0, OpenAngle * Ease.QuadInOut.At(openness), 0);
        }
        var secondsSinceRing = (float)(now - rungAt);
        if (secondsSinceRing < 3)
            bell.LocalAngles = new(0, 0, BellAngle * MathF.Exp(-2 * secondsSinceRing) * MathF.Sin(secondsSinceRing * 17));
    }
}
