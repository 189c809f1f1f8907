namespace Vantor;

/// <summary>The pawnshop's room, seen from behind the counter, with the door, the window to the street and the clocks.</summary>
public sealed class PawnshopRoom : Component
{
    /// <summary>Distance between two slots on the counter, in metres.</summary>
    public const float MetresBetweenSlotCentres = 1.5f;

    public VirtualCamera camera = null!;
    public SceneObject firstSlotPoint = null!;
    public PawnshopDoor door = null!;
    public PawnshopManagerCharacter manager = null!;

    public static readonly Lighting RoomLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.55f, 1, 0.8f)),
        SunColour = Colour.FromHex("FFE6BC"),
        SunStrength = 1.06f,
        SkyColour = Colour.FromHex("F0DCC0"),
        GroundColour = Colour.FromHex("D9A66C"),
        SkyStrength = 0.76f,
        ZenithColour = Colour.FromHex("BFE4F6"),
        HorizonColour = Colour.FromHex("DDF1FA"),
    };

    public static PawnshopRoom Build(SceneObject parent)
    {
        BuildMeshesOfAllModels();
        parent.AddModel("pawnshop_street");
        AddModelWithoutShadow(parent, "pawnshop_room");
        parent.AddModel("pawnshop_counter");
        parent.AddModel("pawnshop_back");
        new SceneObject("clocks", parent).Add<PawnshopWallClocks>();
        new SceneObject("cat", parent) { LocalPosition = new(-1.3f, 0, 1.8f), LocalScale = new(0.8f) }.Add<SleepingCat>();
        parent.AddRoomSounds(BuildingType.PAWNSHOP, (AudioList.MAIN_PAWNSHOP, AudioType.BGM), (AudioList.PAWNSHOP_CLOCKS, AudioType.AMBIENCE));

        return parent.Add<PawnshopRoom>(room =>
        {
            room.camera = PawnshopCamera.Build(parent);

            // the row of slots on the counter begins here
            room.firstSlotPoint = new SceneObject("places", parent) { LocalPosition = new(-3.75f, 1.07f, 0.55f) };
            room.door = PawnshopDoor.Build(parent);
            new SceneObject("passers-by", parent).Add<PedestrianAnimation>(pedestrians => pedestrians.door = room.door);
            room.manager = PawnshopManagerCharacter.Build(parent, room.door);
        });
    }

    /// <summary>Adds a model that casts no shadow. This is for the door and the wall to the street, whose shadows would darken the people outside.</summary>
    public static SceneObject AddModelWithoutShadow(SceneObject parent, string modelName, Vector3 position = default)
    {
        var modelObject = new SceneObject(modelName, parent) { LocalPosition = position };
        modelObject.Add<ModelView>(view =>
        {
            view.ModelName = modelName;
            view.CastsShadow = false;
        });
        return modelObject;
    }

    /// <summary>Builds the meshes of all models of the pawnshop on several processor cores, before the models are shown.</summary>
    static void BuildMeshesOfAllModels()
    {
        var modelNames = ModelLibrary.Shared.ModelNames.Where(static name => name.StartsWith("pawn", StringComparison.Ordinal));
        var modelsInNormalState = modelNames.Select(static name => (Model: name, State: ""));
        ModelLibrary.Shared.BuildMeshes(modelsInNormalState.Concat(PawnshopManagerCharacter.ModelStates));
    }
}
