namespace Vantor;

/// <summary>The flea market's room at sunrise: two rows of stalls, with visitors between them.</summary>
public sealed class FleaMarketRoom : Component
{
    const int FrontRowCount = 3;
    const float StallSpacing = 4.4f, FrontRowZ = -4.2f, BackRowZ = -13, BackRowHeight = 0.55f, RowCurvature = 0.025f, DegreesPerMetre = 2;

    public FleaMarketStall[] stalls = [];
    public FleaMarketCamera camera = null!;

    SceneObject sweeper = null!, visitors = null!;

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
        parent.AddModel("flea_sun", new(-9, 6.5f, -58));
        var count = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray.Length;
        return parent.Add<FleaMarketRoom>(room =>
        {
            room.stalls = [.. Enumerable.Range(0, count).Select(index =>
            {
                var isInBackRow = index >= FrontRowCount;
                var (indexInRow, stallsInRow, row) = isInBackRow
                    ? (index - FrontRowCount, count - FrontRowCount, BackRowZ)
                    : (index, FrontRowCount, FrontRowZ);
                var x = (indexInRow - (stallsInRow - 1) / 2f) * StallSpacing;
                return FleaMarketStall.Build(parent, index + 1,
                    new(x, isInBackRow ? BackRowHeight : 0, row + RowCurvature * x * x), -DegreesPerMetre * x, isInBackRow);
            })];
            room.camera = FleaMarketCamera.Build(parent);
            room.sweeper = new SceneObject("sweeper", parent) { LocalPosition = new(-4.4f, 0, -2.2f), IsActiveSelf = false };
            room.sweeper.Add<FleaMarketSweeper>();
            room.visitors = new SceneObject("strollers", parent);
            room.visitors.Add<FleaMarketVisitors>();
        });
    }

    /// <summary>Shows a character who sweeps the street if the market is closed, otherwise shows the visitors.</summary>
    public void SetMarketClosed(bool isClosed)
    {
        sweeper.SetActive(isClosed);
        visitors.SetActive(!isClosed);
    }
}
