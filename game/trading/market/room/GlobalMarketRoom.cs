namespace Vantor;

/// <summary>The global market's room: an air-mail hall with a globe and a rack. The crates on the rack show the player's deals.</summary>
public sealed class GlobalMarketRoom : Component
{
    /// <summary>The number of crates on the rack: one for each deal that the player can have at the highest building level.</summary>
    public const int CrateCount = 12;

    const int ColumnCount = 6;
    const float ColumnSpacing = 1.83f, RowSpacing = 1.38f, RackBottom = 0.36f, GlobeRadius = 1.52f, GlobeDegreesPerSecond = 5;

    public GlobalMarketCrate[] crates = [];

    readonly List<SceneObject> lamps = [];
    SceneObject globe = null!;

    public static readonly Lighting RoomLighting = new()
    {
        SunDirection = Vector3.Normalize(new(0.35f, 1.3f, 0.75f)),
        SunColour = Colour.FromHex("FFF2D6"),
        SunStrength = 1.14f,
        SkyColour = Colour.FromHex("E2F0F6"),
        GroundColour = Colour.FromHex("E3C596"),
        SkyStrength = 0.74f,
        ZenithColour = Colour.FromHex("A9DAF2"),
        HorizonColour = Colour.FromHex("DDF1FA"),
    };

    public static GlobalMarketRoom Build(SceneObject parent)
    {
        parent.AddRoomSounds(BuildingType.GLOBALMARKET, ("hall_noon", AudioType.AMBIENCE));
        parent.AddModel("mail_hall");
        parent.AddModel("mail_rack", new(0, RackBottom, 0));
        var globe = parent.AddModel("mail_globe", new(0, 1.75f, -3.6f));
        MinVisibleWidthCamera.Build(parent, new(0, 4.1f, 11), new(0, 3.24f, 0), minWidthAtTarget: 12);
        return parent.Add<GlobalMarketRoom>(room =>
        {
            room.globe = globe.FindPart("globe")!;
            room.crates = [.. Enumerable.Range(0, CrateCount).Select(index =>
                GlobalMarketCrate.Build(parent,
                    new((index % ColumnCount - (ColumnCount - 1) / 2f) * ColumnSpacing, RackBottom + (index < ColumnCount ? RowSpacing : 0), 0),
                    globe.Object.LocalPosition + new Vector3(0, 3, 1.4f), index % 3 == 1 ? "cardboard_box" : "mail_sack"))];
        });
    }

    /// <summary>Shows a lamp on the globe for each active deal.</summary>
    public void ShowActiveDeals(int dealCount)
    {
        while (lamps.Count < dealCount)
        {
            // spreads the lamps around the middle of the globe
            var angle = lamps.Count * 2.4f;
            var height = 0.5f * MathF.Sin(lamps.Count * 1.9f + 0.6f);
            var direction = Vector3.Normalize(new(MathF.Sin(angle), height, MathF.Cos(angle)));
            var lamp = new SceneObject("lamp", globe)
            {
                LocalPosition = direction * GlobeRadius,
                LocalRotation = Maths.DirectionToRotation(direction) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2),
            };
            lamp.Add<ModelView>(static view => view.ModelName = "mail_lamp");
            lamps.Add(lamp);
        }

        for (var index = 0; index < lamps.Count; index++)
            lamps[index].SetActive(index < dealCount);
    }

    protected override void OnStep() => globe.LocalEulerAngles = new(0, (float)(World.Time.ScaledSeconds * GlobeDegreesPerSecond % 360), 0);
}
