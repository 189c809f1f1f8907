namespace Vantor.Assemble;

partial class HallRoom
{
    static readonly Lighting evening = new()
    {
        SunDirection = Vector3.Normalize(new(-0.6f, 0.86f, 0.9f)),
        SunColour = Colour.FromHex("FFE3B8"),
        SunStrength = 1.05f,
        SkyColour = Colour.FromHex("CBD8F0"),
        GroundColour = Colour.FromHex("E0C9A8"),
        SkyStrength = 0.78f,
        Zenith = Colour.FromHex("8EB9E8"),
        Horizon = Colour.FromHex("FBE2C0"),
    };

    static readonly Lighting northern = evening with
    {
        SunColour = Colour.FromHex("FFF6E6"),
        SkyColour = Colour.FromHex("D6E6F8"),
        GroundColour = Colour.FromHex("CCD6DE"),
    };

    public static Lighting LightOf(FrameType kind) => kind == FrameType.AIRCRAFT ? northern : evening;

    public static HallRoom Build(SceneObject home, FrameType kind)
    {
        Model(home, kind switch { FrameType.AIRCRAFT => "hangar_hall", FrameType.WATERCRAFT => "boatyard_hall", _ => "garage_hall" });
        return home.Add<HallRoom>(hall =>
        {
            hall.kind = kind;
            hall.eye = home.Camera(new(0, 2.7f, 11.4f), new(0, 1.95f, -1), 34);
            hall.place = new SceneObject("vehicle", home);
            hall.gate = new SceneObject("gate", home) { LocalPosition = new(0, GateHeight, -0.42f) };
            Model(hall.gate, "hall_gate");
            hall.glow = new SceneObject("glow", home) { LocalPosition = new(0, 0, -0.1f), ActiveSelf = false };
            Model(hall.glow, "hall_glow");
            hall.lamp = new SceneObject("lamp", home) { LocalPosition = new(0, 3.8f, -1.7f) }.Add<Lamp>(static lamp =>
            {
                lamp.Strength = 1.1f;
                lamp.Reach = 8;
            });
        });
    }

    static void Model(SceneObject parent, string name) => new SceneObject(name, parent).Add<ModelView>(view => view.ModelName = name);
}
