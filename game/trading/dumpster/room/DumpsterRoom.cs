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
        parent.AddModel("yard_lamp", position: new(4.95f, 0, -1.6f));
        AddLights(parent);
        MinVisibleWidthCamera.Build(parent, position: new(0, 3.1f, 9.4f), target: new(0, 1.6f, 0), minWidthAtTarget: 10.8f);
        return parent.Add<DumpsterRoom>(room =>
        {
            room.bins = [.. Enumerable.Range(0, BinCount).Select(index => DumpsterBin.Build(parent, $"yard_bin_{index + 1}", GetBinPosition(index)))];
            room.raccoon = new SceneObject("raccoon", parent).Add<DumpsterRaccoon>();
        });
    }

    /// <summary>Adds the light of the street lamp, with moths around it, and a second light in front of the bins.</summary>
    static void AddLights(SceneObject parent)
    {
        var lampLight = new SceneObject("lamp", parent) { LocalPosition = new(4.35f, 3.45f, -0.9f) };
        lampLight.Add<Lamp>(static lamp =>
        {
            lamp.Intensity = 1.5f;
            lamp.LightRadius = 8;
        });
        lampLight.Add<MothAnimation>();

        var frontLight = new SceneObject("glow", parent) { LocalPosition = new(-2.6f, 3.2f, 2.8f) };
        frontLight.Add<Lamp>(static lamp =>
        {
            lamp.Colour = Colour.FromHex("FFDFAE");
            lamp.Intensity = 1.3f;
            lamp.LightRadius = 8;
        });
    }

    /// <summary>Returns where a bin stands before the first shuffle. The bins stand in a row, every second one a little further back.</summary>
    static Vector3 GetBinPosition(int index)
    {
        var middleIndex = (BinCount - 1) / 2f;
        var x = (index - middleIndex) * BinSpacing + 0.3f;
        var z = index % 2 == 0 ? 0.15f : -0.25f;
        return new(x, 0, z);
    }

    /// <summary>Moves the closed bins to each other's positions, and the opened ones back to the wall.</summary>
    /// <param name="isBinOpened">Returns true for the index of a bin that was opened today.</param>
    public void ShuffleBins(Func<int, bool> isBinOpened, float durationSeconds)
    {
        // the opened bins move faster, so that the others don't run into them
        var setAsideSeconds = 0.4f * durationSeconds;
        for (var index = 0; index < bins.Length; index++)
            bins[index].SetAside(shouldBeAside: isBinOpened(index), setAsideSeconds);

        var movingBins = bins.Where((_, index) => !isBinOpened(index)).ToList();
        RandomUtils.ShuffleList(movingBins);

        // each bin moves to the position of the next bin in the shuffled list
        var positions = movingBins.ConvertAll(static bin => bin.TargetPosition);
        for (var index = 0; index < movingBins.Count; index++)
        {
            var nextPosition = positions[(index + 1) % positions.Count];
            movingBins[index].MoveTo(nextPosition, durationSeconds);
        }
    }
}
