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

    /// <summary>The point on the front of the globe where the lamp of a new deal appears.</summary>
    Vector3 newLampPoint;

    /// <summary>False until the room has shown the deals that the player already had when it opened.</summary>
    bool hasShownDeals;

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
        parent.AddModel("mail_rack", position: new(0, RackBottom, 0));
        var globe = parent.AddModel("mail_globe", position: new(0, 1.75f, -3.6f));
        MinVisibleWidthCamera.Build(parent, position: new(0, 4.1f, 11), target: new(0, 3.24f, 0), minWidthAtTarget: 12);

        return parent.Add<GlobalMarketRoom>(room =>
        {
            room.globe = globe.FindPart("globe")!;

            // the middle of the globe is at a height of 3.05 metres
            room.newLampPoint = globe.Object.LocalPosition + new Vector3(0.3f, 2.6f, 1.42f);
            room.crates = BuildCrates(parent);
        });
    }

    /// <summary>Builds the crates on the rack, first those in the upper row.</summary>
    static GlobalMarketCrate[] BuildCrates(SceneObject parent)
    {
        var crates = new GlobalMarketCrate[CrateCount];
        for (var index = 0; index < CrateCount; index++)
        {
            var isInUpperRow = index < ColumnCount;
            var x = (index % ColumnCount - (ColumnCount - 1) / 2f) * ColumnSpacing;
            var y = RackBottom + (isInUpperRow ? RowSpacing : 0);

            // every third slot contains a box until the player unlocks it, and all others contain a sack
            var lockedModelName = index % 3 == 1 ? "cardboard_box" : "mail_sack";
            crates[index] = GlobalMarketCrate.Build(parent, new(x, y, 0), lockedModelName);
            crates[index].allCrates = crates;
        }

        return crates;
    }

    /// <summary>Shows a lamp on the globe for each active deal. The first lamps are spread around the globe. That of a new deal appears on its front, where the
    /// player sees it.</summary>
    public void ShowActiveDeals(int dealCount)
    {
        while (lamps.Count < dealCount)
            lamps.Add(AddLamp());

        for (var index = 0; index < lamps.Count; index++)
        {
            var lamp = lamps[index];
            var wasLit = lamp.IsActiveSelf;
            var isLit = index < dealCount;
            lamp.SetActive(isLit);
            if (!isLit || wasLit)
                continue;

            var isNewDeal = hasShownDeals;
            PlaceLamp(lamp, direction: isNewDeal ? GetDirectionOfNewLamp() : GetLampDirection(index));
        }

        hasShownDeals = true;
    }

    SceneObject AddLamp()
    {
        var lamp = new SceneObject("lamp", globe) { IsActiveSelf = false };
        lamp.Add<ModelView>(static view => view.ModelName = "mail_lamp");
        return lamp;
    }

    /// <summary>Lets a lamp grow upright on the surface of the globe.</summary>
    /// <param name="direction">The direction from the centre of the globe to the lamp.</param>
    static void PlaceLamp(SceneObject lamp, Vector3 direction)
    {
        const float rightAngle = MathF.PI / 2;
        lamp.LocalPosition = direction * GlobeRadius;
        lamp.LocalRotation = Maths.DirectionToRotation(direction) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, rightAngle);
        lamp.LocalScale = new(0.1f);
        lamp.TweenScale(Vector3.One, seconds: 0.4f, Ease.BackOut);
    }

    /// <summary>Returns the direction from the centre of the turning globe to the point where a new lamp appears.</summary>
    Vector3 GetDirectionOfNewLamp() => Vector3.Normalize(Vector3.Transform(Object.Position + newLampPoint, globe.WorldToLocal));

    /// <summary>Returns the direction from the centre of the globe to a lamp. The lamps are spread around the globe, near its equator.</summary>
    static Vector3 GetLampDirection(int index)
    {
        const float radiansBetweenLamps = 2.4f;
        var angle = index * radiansBetweenLamps;

        // a little above or below the equator
        var height = 0.5f * MathF.Sin(index * 1.9f + 0.6f);
        return Vector3.Normalize(new(MathF.Sin(angle), height, MathF.Cos(angle)));
    }

    protected override void OnStep() => globe.LocalEulerAngles = new(0, (float)(World.Time.ScaledSeconds * GlobeDegreesPerSecond % 360), 0);
}
