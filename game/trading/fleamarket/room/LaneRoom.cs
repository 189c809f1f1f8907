namespace Vantor;

/// <summary>The flea market on a Sunday at sunrise. Its tents stand in a bow around whoever comes.</summary>
public sealed class LaneRoom : Component
{
    const float Radius = 20, Degrees = 11.6f, Middle = 7;

    public Stall[] stalls = [];
    public LaneEye eye = null!;

    SceneObject sweeper = null!;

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
        HazeFrom = 22,
        HazeTo = 120,
    };

    public static LaneRoom Build(SceneObject home)
    {
        home.Heard(BuildingType.FLEAMARKET, ("flea_morning", AudioType.AMBIENCE));
        home.Stand("flea_lane");
        home.Stand("flea_sun", new(-15, 12, -44));
        var count = Containers.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray.Length;
        return home.Add<LaneRoom>(room =>
        {
            room.stalls = [.. Enumerable.Range(0, count).Select(index =>
            {
                var angle = (index - (count - 1) / 2f) * Degrees;
                var (sine, cosine) = MathF.SinCos(angle * MathF.PI / 180);
                return Stall.Build(home, index + 1, new(Radius * sine, 0, Middle - Radius * cosine), -angle);
            })];
            room.eye = LaneEye.Build(home);
            room.sweeper = new SceneObject("sweeper", home) { LocalPosition = new(-1.4f, 0, -7.6f), ActiveSelf = false };
            room.sweeper.Add<Sweeper>();
        });
    }

    /// <summary>When all is gone, somebody sweeps the lane.</summary>
    public void SetClosed(bool isClosed) => sweeper.SetActive(isClosed);
}
