namespace Vantor;

/// <summary>The dumpster's room: a yard at night with a lamp, moths, six bins and a raccoon.</summary>
public sealed class DumpsterRoom : Component
{
    const int BinCount = 6;
    const float BinSpacing = 1.38f;

    public DumpsterBin[] bins = [];
    public DumpsterRaccoon raccoon = null!;

    public static readonly Lighting RoomLighting = new()
    {
        SunDirection = Vector3.Normalize(new(0.5f, 1, 0.8f)),
        SunColour = Colour.FromHex("9DB2F4"),
        SunStrength = 0.5f,
        SkyColour = Colour.FromHex("8290D8"),
        GroundColour = Colour.FromHex("8A7F92"),
        SkyStrength = 0.62f,
        ZenithColour = Colour.FromHex("0E1330"),
        HorizonColour = Colour.FromHex("2B3366"),
    };

    public static DumpsterRoom Build(SceneObject parent)
    {
        parent.AddRoomSounds(BuildingType.DUMPSTER, ("yard_night", AudioType.AMBIENCE));
        parent.AddModel("yard");
        parent.AddModel("yard_lamp", new(4.95f, 0, -1.6f));
        var bulb = new SceneObject("lamp", parent) { LocalPosition = new(4.35f, 3.45f, -0.9f) };
        bulb.Add<Lamp>(static lamp => (lamp.Intensity, lamp.LightRadius) = (1.5f, 8));
        bulb.Add<MothAnimation>();
        new SceneObject("glow", parent) { LocalPosition = new(-2.6f, 3.2f, 2.8f) }.Add<Lamp>(static lamp =>
            (lamp.Colour, lamp.Intensity, lamp.LightRadius) = (Colour.FromHex("FFDFAE"), 1.3f, 8));
        MinVisibleWidthCamera.Build(parent, new(0, 3.1f, 9.4f), new(0, 1.6f, 0), minWidthAtTarget: 10.8f);
        return parent.Add<DumpsterRoom>(room =>
        {
            room.bins = [.. Enumerable.Range(0, BinCount).Select(index => DumpsterBin.Build(parent, $"yard_bin_{index + 1}", GetBinPosition(index)))];
            room.raccoon = new SceneObject("raccoon", parent).Add<DumpsterRaccoon>();
        });
    }

    static Vector3 GetBinPosition(int index) => new((index - (BinCount - 1) / 2f) * BinSpacing + 0.3f, 0, index % 2 == 0 ? 0.15f : -0.25f);

    /// <summary>Moves the bins to each other's positions. Bins for which <paramref name="shouldBinStay"/> returns true keep their position.</summary>
    public void ShuffleBins(Func<int, bool> shouldBinStay, float durationSeconds)
    {
        var moving = bins.Where((_, index) => !shouldBinStay(index)).ToList();
        RandomUtils.ShuffleList(moving);

        // each bin moves to the position of the next bin in the shuffled list
        var positions = moving.ConvertAll(static bin => bin.PositionAfterMove);
        for (var index = 0; index < moving.Count; index++)
            moving[index].MoveTo(positions[(index + 1) % positions.Count], durationSeconds, index % 2 == 0 ? 1 : -1);
    }
}
