namespace Vantor;

/// <summary>The pawnshop's door with its bell. Waiting buyers come in one by one, the one for the most expensive item last.</summary>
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

    public static PawnshopDoor Build(SceneObject home)
    {
        var frame = Part("pawnshop_door_frame", threshold);
        var (leaf, bell) = (Part("pawnshop_door", threshold + new Vector3(-0.75f, 0, 0)), Part("pawnshop_bell", threshold + new Vector3(0.42f, 3.02f, 0.28f)));
        return frame.Add<PawnshopDoor>(door =>
        {
            door.leaf = leaf;
            door.bell = bell;
        });

        SceneObject Part(string model, Vector3 place)
        {
            var part = new SceneObject(model, home) { LocalPosition = place };
            part.Add<ModelView>(view => view.ModelName = model);
            return part;
        }
    }

    /// <summary>Adds a buyer to those who wait outside.</summary>
    /// <param name="worth">The price of the item that he wants to buy.</param>
    public void AddWaiting(PawnshopBuyer buyer, int worth) => outside.Add((buyer, worth));

    public void RemoveWaiting(PawnshopBuyer buyer) => outside.RemoveAll(one => one.Buyer == buyer);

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
        // the page may have been rebuilt since the buyer was called
        if (buyer.IsDestroyed)
            return;
        Open();
        buyer.EnterShop();
    }

    void UpdateDoorAndBell(double now)
    {
        var wanted = IsHeldOpen || now < closesAt ? 1 : 0;
        if (openness != wanted)
        {
            openness = wanted > openness ? MathF.Min(1, openness + World.Time.Delta * 5) : MathF.Max(0, openness - World.Time.Delta * 2.4f);
            leaf.LocalAngles = new(0, OpenAngle * Ease.QuadInOut.At(openness), 0);
        }
        var since = (float)(now - rungAt);
        if (since < 3)
            bell.LocalAngles = new(0, 0, BellAngle * MathF.Exp(-2 * since) * MathF.Sin(since * 17));
    }
}
