namespace Vantor;

/// <summary>The flea market's room at sunrise: two rows of stalls, with visitors between them.</summary>
public sealed class FleaMarketRoom : Component
{
    const int FrontRowCount = 3;
    public const float FrontRowZ = -4.2f;
    const float StallSpacing = 4.4f, BackRowZ = -13, BackRowHeight = 0.55f, RowCurvature = 0.025f, DegreesPerMetre = 2;

    public FleaMarketStall[] stalls = [];
    public FleaMarketCamera camera = null!;

    FleaMarketSweeper sweeper = null!;
    FleaMarketVisitors visitors = null!;

    public static readonly Lighting RoomLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.85f, 0.62f, 0.55f)),
        SunColour = Colour.FromHex("FFD7A3"),
        SunStrength = 1.2f,
        SkyColour = Colour.FromHex("E6CFE6"),
        GroundColour = Colour.FromHex("E9CBA2"),
        SkyStrength = 0.72f,
        ZenithColour = Colour.FromHex("9DBFE8"),
        HorizonColour = Colour.FromHex("FFDCC2"),
        HazeStart = 34,
        HazeEnd = 120,
    };

    public static FleaMarketRoom Build(SceneObject parent)
    {
        parent.AddRoomSounds(BuildingType.FLEAMARKET, ("flea_morning", AudioType.AMBIENCE));
        parent.AddModel("flea_lane");

        // the rising sun is far behind the stalls
        parent.AddModel("flea_sun", position: new(-9, 6.5f, -58));
        return parent.Add<FleaMarketRoom>(room =>
        {
            room.stalls = BuildStalls(parent);
            room.camera = FleaMarketCamera.Build(parent);

            // the sweeper is only there while the market is closed, and the visitors while it is open
            room.sweeper = new SceneObject("sweeper", parent) { LocalPosition = new(-4, 0, -2.2f) }.Add<FleaMarketSweeper>();
            room.visitors = new SceneObject("market visitors", parent).Add<FleaMarketVisitors>();
        });
    }

    /// <summary>Builds one stall for each seller. The first stalls are in the front row, all others in the back row.</summary>
    static FleaMarketStall[] BuildStalls(SceneObject parent)
    {
        var stallCount = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray.Length;
        var stalls = new FleaMarketStall[stallCount];
        for (var index = 0; index < stallCount; index++)
        {
            var isInBackRow = index >= FrontRowCount;
            var x = isInBackRow
                ? GetStallX(indexInRow: index - FrontRowCount, stallsInRow: stallCount - FrontRowCount)
                : GetStallX(indexInRow: index, stallsInRow: FrontRowCount);
            stalls[index] = BuildStall(parent, stallNumber: index + 1, x, isInBackRow);
        }

        return stalls;
    }

    /// <summary>Builds a stall in one of the two rows. Both rows are curved, and each stall is turned towards the middle.</summary>
    static FleaMarketStall BuildStall(SceneObject parent, int stallNumber, float x, bool isInBackRow)
    {
        var height = isInBackRow ? BackRowHeight : 0;
        var rowZ = isInBackRow ? BackRowZ : FrontRowZ;
        var z = rowZ + RowCurvature * x * x;
        return FleaMarketStall.Build(parent, stallNumber, new(x, height, z), angleInDegrees: -DegreesPerMetre * x, isInBackRow);
    }

    /// <summary>Returns the position of a stall along its row. The middle of the row is at 0.</summary>
    static float GetStallX(int indexInRow, int stallsInRow) => (indexInRow - (stallsInRow - 1) / 2f) * StallSpacing;

    /// <summary>Lets a character come who sweeps the lane if the market is closed, otherwise lets visitors come. The others leave.</summary>
    public void SetMarketClosed(bool isClosed)
    {
        sweeper.SetPresent(isClosed);
        visitors.SetMarketOpen(!isClosed);
    }
}
