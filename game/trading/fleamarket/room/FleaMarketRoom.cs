namespace Vantor;

/// <summary>The flea market's room at sunrise: two rows of stalls, with visitors between them.</summary>
public sealed class FleaMarketRoom : Component
{
    const int FrontRowCount = 3;
    const float StallSpacing = 4.4f, FrontRow = -4.2f, BackRow = -13, BackRowHeight = 0.55f, Bow = 0.025f, Turn = 2;

    public FleaMarketStall[] stalls = [];
    public FleaMarketCamera camera = null!;

    SceneObject sweeper = null!, visitors = null!;

    public static readonly Lighting Light = new()
    {
        SunDirection = Vector3.Normalize(new(-0.85f, 0.62f, 0.55f)),
        SunColour = Colour.FromHex("FFD7A3"),
        SunStrength = 1.2f,
        SkyColour = Colour.FromHex("E6CFE6"),
        GroundColour = Colour.FromHex("E9CBA2"),
        SkyStrength = 0.72f,
        Zenith = Colour.FromHex("9DBFE8"),
        Horizon = Colour.FromHex("FFDCC2"),
        HazeFrom = 34,
        HazeTo = 120,
    };

    public static FleaMarketRoom Build(SceneObject home)
    {
        home.AddSounds(BuildingType.FLEAMARKET, ("flea_morning", AudioType.AMBIENCE));
        home.AddModel("flea_lane");
        home.AddModel("flea_sun", new(-9, 6.5f, -58));
        var count = DataContainers.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray.Length;
        return home.Add<FleaMarketRoom>(room =>
        {
            room.stalls = [.. Enumerable.Range(0, count).Select(index =>
            {
                var (place, places, row) = index < FrontRowCount ? (index, FrontRowCount, FrontRow) : (index - FrontRowCount, count - FrontRowCount, BackRow);
                var side = (place - (places - 1) / 2f) * StallSpacing;
                return FleaMarketStall.Build(home, index + 1,
                    new(side, index < FrontRowCount ? 0 : BackRowHeight, row + Bow * side * side), -Turn * side, isBehind: index >= FrontRowCount);
            })];
            room.camera = FleaMarketCamera.Build(home);
            room.sweeper = new SceneObject("sweeper", home) { LocalPosition = new(-4.4f, 0, -2.2f), ActiveSelf = false };
            room.sweeper.Add<FleaMarketSweeper>();
            room.visitors = new SceneObject("strollers", home);
            room.visitors.Add<FleaMarketVisitors>();
        });
    }

    /// <summary>Shows a sweeper instead of the visitors while the market is closed.</summary>
    public void SetClosed(bool isClosed)
    {
        sweeper.SetActive(isClosed);
        visitors.SetActive(!isClosed);
    }
}
