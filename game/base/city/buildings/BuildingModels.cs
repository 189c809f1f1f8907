namespace Vantor;

/// <summary>Registers the models of the city's buildings under the addresses that settings and save data use.</summary>
public static class BuildingModels
{
    /// <summary>Factor by which the models are enlarged on their lots.</summary>
    public const float Scale = 1.08f;

    /// <summary>The state of a model that shows the building broken.</summary>
    public const string Broken = "broken";

    const string Construction = "construction_4x4", Bars = "closed_off";

    static readonly ParticleStyle Dozing = new()
    {
        Model = "doze",
        Rate = 0.7f,
        Most = 4,
        Life = 3.4f,
        Speed = new(0.35f, 0.8f, 0),
        Spread = new(0.1f, 0.1f, 0.1f),
        Size = new(0.3f, 1, 1.3f),
    };

    public static void Register(Assets assets)
    {
        foreach (var path in Containers.Get<DatabaseBuildingsScriptable>().Containers)
        {
            foreach (var model in path.Data.buildingsData.Select(static level => level.addressableId).Distinct())
                RegisterWithRuin(assets, model, hasLevels: path.Data.buildingsData.Length > 1, Enum.TryParse<SkinType>(path.Data.buildingType.ToString(), out var skins) ? skins : SkinType.NONE);
            assets.RegisterTemplate($"construction_{path.Data.sizeOnGrid.x}x{path.Data.sizeOnGrid.y}", static parent => Build(parent, Construction));
        }
    }

    /// <summary>Prepares the models of all buildings of a city before they are shown.</summary>
    public static void Prepare(PlayerCityData city) => ModelLibrary.Content.Prepare(
        city.buildingsData.Select(static building => Shown(building.GetBuildingData()?.addressableId, BuildingSite.IsRepair(building) ? BuildingStatus.BROKEN : building.cityBuildingStatus))
            .Where(static one => ModelLibrary.Content.Exists(one.Model)));

    static (string Model, string State) Shown(string? model, BuildingStatus status) =>
        status == BuildingStatus.BUILDING ? (Construction, "") : (model ?? "", status == BuildingStatus.BROKEN ? Broken : "");

    static void RegisterWithRuin(Assets assets, string model, bool hasLevels, SkinType skins)
    {
        if (!ModelLibrary.Content.Exists(model))
            return;
        assets.RegisterTemplate(model, parent => Build(parent, model, hasLevels: hasLevels, skins: skins));
        assets.RegisterTemplate($"{model}_{Broken}", parent => Build(parent, model, Broken));
    }

    /// <summary>Builds a replacement for a model that is missing or fails to load.</summary>
    public static SceneObject BuildStandIn(SceneObject parent)
    {
        using var _ = parent.World.Build();
        return Build(parent, "cottage");
    }

    /// <summary>Builds a building's model, with its tap area, close-up camera and effects.</summary>
    /// <param name="ground">The model to show at first, if parts of the building are added and removed later.</param>
    public static SceneObject Build(SceneObject? parent, string model, string state = "", bool hasLevels = false, SkinType skins = SkinType.NONE, string? ground = null)
    {
        var root = new SceneObject(model, parent) { Layer = (int)LayerType.BUILDING };
        var body = new SceneObject("body", root) { LocalScale = new(Scale) };
        var view = body.Add<ModelView>(one =>
        {
            one.ModelName = ground ?? (state.Length == 0 ? CustomizationModelComponent.GroundOf(model) : model);
            one.State = state;
        });
        var customization = state.Length == 0 && skins != SkinType.NONE ? CustomizationModelComponent.AddTo(root, view, model) : null;
        if (state.Length == 0 && model != Construction)
            Wake(view, model);
        var bounds = ModelLibrary.Content.Get(model).Bounds;
        var size = bounds.Size * Scale;
        var box = root.Add<BoxCollider>(one =>
        {
            one.Centre = bounds.Centre * Scale;
            one.Size = size;
        });
        var camera = BuildCamera(root, size);
        root.Add<BuildingModelComponent>(component =>
        {
            component.buildingModel = body;
            component.mainCollider = box;
            component.buildingCamera = camera;
            component.height = bounds.Max.Y * Scale;
            component.useColliderDefaultHeight = model != Construction;
            if (state == Broken)
                component.shadowModel = BuildBars(root);
            if (model == Construction)
                root.Add<BuildingSite>(site => site.site = view);
            component.customizationModelComponent = customization;
            if (state.Length > 0 || !hasLevels)
                return;
            component.buildingActivityComponent = BuildActivity(root, view);
            component.upgradeAnimator = root.Add<UpgradeScaffold>(scaffold => scaffold.size = ScaffoldOf(ModelLibrary.Content.Get(model)));
        });
        return root;
    }

    /// <summary>Returns the size of the scaffold around a model, in metres.</summary>
    public static Vector3 ScaffoldOf(Model model) => model.Bounds.Size * Scale + new Vector3(0.6f, 0.4f, 0.6f);

    /// <summary>Starts the moving parts of a model and the smoke of its chimney.</summary>
    public static void Wake(ModelView view, string model)
    {
        LivingBuilding.Wake(view);
        // buildings with workers smoke only while these are busy
        if (!view.World.Assets.Exists($"{CustomizationModelComponent.BaseOf(model)}_activity_checker"))
            Town.AddSmoke(view);
    }

    /// <summary>Adds smoke for busy workers, and a sleep effect for idle ones.</summary>
    static BuildingActivityComponent BuildActivity(SceneObject root, ModelView view)
    {
        var top = new Vector3(0, view.Model.Bounds.Max.Y * Scale, 0);
        var chimney = view.Model.FindPoint("smoke") is { } smoke ? smoke.Place.Translation * Scale : top;
        return root.Add<BuildingActivityComponent>(activity => activity.buildingActivitiesData =
        [
            new(BuildingActivity.WORKING, new ParticlesFeedback(root, ParticleStyle.Smoke, chimney)),
            new(BuildingActivity.IDLE, new ParticlesFeedback(root, Dozing, top)),
        ]);
    }

    static SceneObject BuildBars(SceneObject root)
    {
        var bars = new SceneObject(Bars, root) { LocalScale = new(Scale) };
        bars.SetActive(false);
        bars.Add<ModelView>(static view => view.ModelName = Bars);
        return bars;
    }

    /// <summary>Adds an inactive close-up camera for an object of the given size.</summary>
    public static VirtualCamera BuildCamera(SceneObject root, Vector3 size)
    {
        var place = new SceneObject("close-up", root);
        place.SetActive(false);
        // the camera can show the followed object anywhere on the screen, for example beside a panel
        var middle = new SceneObject("middle", root) { LocalPosition = new(0, size.Y * 0.42f, 0) };
        return place.Add<CloseUp>(camera =>
        {
            camera.Priority = 10;
            camera.Follow = middle;
            camera.size = size;
        });
    }
}
