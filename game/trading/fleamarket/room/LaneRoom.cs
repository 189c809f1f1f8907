namespace Vantor;

/// <summary>The flea market's room at sunrise: two rows of stalls, with visitors between them.</summary>
public sealed class LaneRoom : Component
{
    const int InFront = 3;
    const float Pitch = 4.4f, FrontRow = -4.2f, BackRow = -13, Deck = 0.55f, Bow = 0.025f, Turn = 2;

    public Stall[] stalls = [];
    public LaneEye eye = null!;

    SceneObject sweeper = null!, strollers = null!;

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

    public static LaneRoom Build(SceneObject home)
    {
        home.Heard(BuildingType.FLEAMARKET, ("flea_morning", AudioType.AMBIENCE));
        home.Stand("flea_lane");
        home.Stand("flea_sun", new(-9, 6.5f, -58));
        var count = Containers.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray.Length;
        return home.Add<LaneRoom>(room =>
        {
            room.stalls = [.. Enumerable.Range(0, count).Select(index =>
            {
                var (place, places, row) = index < InFront ? (index, InFront, FrontRow) : (index - InFront, count - InFront, BackRow);
                var side = (place - (places - 1) / 2f) * Pitch;
                return Stall.Build(home, index + 1, new(side, index < InFront ? 0 : Deck, row + Bow * side * side), -Turn * side, isBehind: index >= InFront);
            })];
            room.eye = LaneEye.Build(home);
            room.sweeper = new SceneObject("sweeper", home) { LocalPosition = new(-4.4f, 0, -2.2f), ActiveSelf = false };
            room.sweeper.Add<Sweeper>();
            room.strollers = new SceneObject("strollers", home);
            room.strollers.Add<Strollers>();
        });
    }

    /// <summary>Shows a sweeper instead of the visitors while the market is closed.</summary>
    public void SetClosed(bool isClosed)
    {
        sweeper.SetActive(isClosed);
        strollers.SetActive(!isClosed);
    }
}
