namespace Vantor;

/// <summary>The flea market's room at sunrise: rows of stalls, with visitors between them.</summary>
public sealed class FleaMarketRoom : Component
{
    /// <summary>The distance between two rows of stalls, in metres.</summary>
    public const float RowDistance = 8.8f;

    const int FrontRowCount = 3;
    const float StallSpacing = 4.4f, FrontRowZ = -4.2f, BackRowHeight = 0.55f, RowCurvature = 0.025f, DegreesPerMetre = 2;

    /// <summary>In a tall window, so many stalls of the front row are in another row, nearer to the player, so that the market fills the picture.</summary>
    const int ForemostStallsInTallWindow = 2;
    const float ForemostRowZ = FrontRowZ + RowDistance;

    public FleaMarketStall[] stalls = [];
    public FleaMarketCamera camera = null!;

    bool isArrangedForTallWindow;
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
            room.ArrangeStalls(World.Current.Ui.IsScreenTall);
            room.camera = FleaMarketCamera.Build(parent, room);

            // the sweeper is only there while the market is closed, and the visitors while it is open
            room.sweeper = new SceneObject("sweeper", parent) { LocalPosition = new(-4, 0, -2.2f) }.Add<FleaMarketSweeper>();
            room.visitors = new SceneObject("market visitors", parent).Add<FleaMarketVisitors>();
        });
    }

    /// <summary>Builds one stall for each seller. The first stalls are in the front row, all others in the back row.</summary>
    static FleaMarketStall[] BuildStalls(SceneObject parent)
    {
        var stalls = new FleaMarketStall[GameData.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray.Length];
        for (var index = 0; index < stalls.Length; index++)
            stalls[index] = FleaMarketStall.Build(parent, stallNumber: index + 1, isInBackRow: index >= FrontRowCount);
        return stalls;
    }

    protected override void OnStep()
    {
        if (isArrangedForTallWindow != World.Ui.IsScreenTall)
            ArrangeStalls(World.Ui.IsScreenTall);
    }

    /// <summary>Places the stalls in two rows or, in a tall window, in three.</summary>
    void ArrangeStalls(bool isWindowTall)
    {
        isArrangedForTallWindow = isWindowTall;
        var foremostCount = isWindowTall ? ForemostStallsInTallWindow : 0;
        PlaceRow(stalls.AsSpan(0, foremostCount), ForemostRowZ);
        PlaceRow(stalls.AsSpan(foremostCount, FrontRowCount - foremostCount), FrontRowZ);
        PlaceRow(stalls.AsSpan(FrontRowCount), FrontRowZ - RowDistance, BackRowHeight);
    }

    /// <summary>Places stalls in a curved row, whose ends are nearer to the player than its middle. Each stall is turned towards the middle.</summary>
    static void PlaceRow(ReadOnlySpan<FleaMarketStall> row, float rowZ, float height = 0)
    {
        for (var index = 0; index < row.Length; index++)
        {
            var x = GetStallX(index, stallsInRow: row.Length);
            var z = rowZ + RowCurvature * x * x;
            row[index].RowZ = rowZ;
            row[index].Object.LocalPosition = new(x, height, z);
            row[index].Object.LocalEulerAngles = new(0, -DegreesPerMetre * x, 0);
        }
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
