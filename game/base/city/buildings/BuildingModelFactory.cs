namespace Vantor;

/// <summary>Builds the 3D models of the city's buildings and registers them under the addresses that the settings use.</summary>
public static class BuildingModelFactory
{
    /// <summary>The factor by which the models are enlarged in the city.</summary>
    public const float ModelScale = 1.08f;

    /// <summary>The name of the state in which a building's model looks broken.</summary>
    public const string BrokenStateName = "broken";

    const string ConstructionModel = "construction_4x4", BarsModel = "closed_off";

    static readonly ParticleStyle sleepStyle = new()
    {
        ModelName = "doze",
        ParticlesPerSecond = 0.7f,
        MaxParticleCount = 4,
        LifetimeSeconds = 3.4f,
        Speed = new(0.35f, 0.8f, 0),
        SpeedSpread = new(0.1f, 0.1f, 0.1f),
        SizeOverTime = new(0.3f, 1, 1.3f),
    };

    public static void RegisterModels(Assets assets)
    {
        foreach (var path in GameData.Get<DatabaseBuildingsScriptable>().RecordContainers)
        {
            foreach (var model in path.Data.buildingsData.Select(static level => level.addressableId).Distinct())
                RegisterWithBrokenState(assets, model, hasLevels: path.Data.buildingsData.Length > 1,
                    Enum.TryParse<SkinType>(path.Data.buildingType.ToString(), out var skins) ? skins : SkinType.NONE);
            assets.RegisterTemplate($"construction_{path.Data.sizeOnGrid.x}x{path.Data.sizeOnGrid.y}", static parent => BuildModel(parent, ConstructionModel));
        }
    }

    /// <summary>Builds the meshes of all buildings of a city in advance, so that they appear without a delay.</summary>
    public static void PreloadCityMeshes(PlayerCityData city) => ModelLibrary.Shared.BuildMeshes(
        city.buildingsData.Select(static building => GetModelAndState(building.GetBuildingData()?.addressableId,
            ConstructionSiteView.IsRepairSite(building) ? BuildingStatus.BROKEN : building.cityBuildingStatus))
            .Where(static building => ModelLibrary.Shared.ContainsModel(building.Model)));

    static (string Model, string State) GetModelAndState(string? model, BuildingStatus status) =>
        status == BuildingStatus.BUILDING ? (ConstructionModel, "") : (model ?? "", status == BuildingStatus.BROKEN ? BrokenStateName : "");

    static void RegisterWithBrokenState(Assets assets, string model, bool hasLevels, SkinType skins)
    {
        if (!ModelLibrary.Shared.ContainsModel(model))
            return;
        assets.RegisterTemplate(model, parent => BuildModel(parent, model, hasLevels: hasLevels, skins: skins));
        assets.RegisterTemplate($"{model}_{BrokenStateName}", parent => BuildModel(parent, model, BrokenStateName));
    }

    /// <summary>Builds a simple house, which replaces a model that is missing or fails to load.</summary>
    public static SceneObject BuildPlaceholderHouse(SceneObject parent)
    {
        using var _ = parent.World.DelayComponentCreation();
        return BuildModel(parent, "cottage");
    }

    /// <summary>Builds a building's model, with its collider, close-up camera and effects.</summary>
    /// <param name="baseModel">The name of a model that is shown instead of the building's own one, such as a bare foundation to which the caller adds further
    /// parts. Null shows the building's own model.</param>
    public static SceneObject BuildModel(SceneObject? parent, string model,
        string state = "", bool hasLevels = false, SkinType skins = SkinType.NONE, string? baseModel = null)
    {
        var root = new SceneObject(model, parent) { Layer = (int)LayerType.BUILDING };
        var body = new SceneObject("body", root) { LocalScale = new(ModelScale) };
        var view = body.Add<ModelView>(modelView =>
        {
            modelView.ModelName = baseModel ?? (state.Length == 0 ? CustomizationModelComponent.GetFixedPartsModel(model) : model);
            modelView.ModelStateName = state;
        });
        var customization = state.Length == 0 && skins != SkinType.NONE ? CustomizationModelComponent.AddToBuilding(root, view, model) : null;
        if (state.Length == 0 && model != ConstructionModel)
            StartAnimations(view, model);
        var bounds = ModelLibrary.Shared.GetModel(model).Bounds;
        var size = bounds.Size * ModelScale;
        var box = root.Add<BoxCollider>(collider =>
        {
            collider.Centre = bounds.Centre * ModelScale;
            collider.Size = size;
        });
        var camera = AddCloseUpCamera(root, size);
        root.Add<BuildingModelComponent>(component =>
        {
            component.buildingModel = body;
            component.mainCollider = box;
            component.buildingCamera = camera;
            component.height = bounds.Max.Y * ModelScale;
            component.useColliderDefaultHeight = model != ConstructionModel;
            if (state == BrokenStateName)
                component.shadowModel = BuildBars(root);
            if (model == ConstructionModel)
                root.Add<ConstructionSiteView>(site => site.siteModel = view);
            component.customizationModelComponent = customization;
            if (state.Length > 0 || !hasLevels)
                return;

            component.buildingActivityComponent = AddActivityEffects(root, view);
            component.upgradeAnimator = root.Add<UpgradeScaffold>(scaffold => scaffold.scaffoldSize = GetScaffoldSize(ModelLibrary.Shared.GetModel(model)));
        });
        return root;
    }

    /// <summary>Returns the size of the scaffold around a model, in metres.</summary>
    public static Vector3 GetScaffoldSize(Model model) => model.Bounds.Size * ModelScale + new Vector3(0.6f, 0.4f, 0.6f);

    /// <summary>Starts the model's moving parts, and the smoke of its chimney.</summary>
    public static void StartAnimations(ModelView view, string model)
    {
        MovingPartAnimator.AddToModel(view);
        // if a building has an activity checker, AddActivityEffects lets its chimney smoke while the workers are busy. All other chimneys always smoke
        if (!view.World.Assets.Exists($"{CustomizationModelComponent.GetFirstLevelModel(model)}_activity_checker"))
            CityModelBuilder.AddChimneySmoke(view);
    }

    /// <summary>Adds two effects to a building: smoke while its workers are busy, and a sleep symbol while they are idle.</summary>
    static BuildingActivityComponent AddActivityEffects(SceneObject root, ModelView view)
    {
        var top = new Vector3(0, view.Model.Bounds.Max.Y * ModelScale, 0);
        var chimney = view.Model.FindPoint("smoke") is { } smoke ? smoke.ToPart.Translation * ModelScale : top;
        return root.Add<BuildingActivityComponent>(activity => activity.buildingActivitiesData =
        [
            new(BuildingActivity.WORKING, new ParticlesFeedback(root, ParticleStyle.Smoke, chimney)),
            new(BuildingActivity.IDLE, new ParticlesFeedback(root, sleepStyle, top)),
        ]);
    }

    static SceneObject BuildBars(SceneObject root)
    {
        var bars = new SceneObject(BarsModel, root) { LocalScale = new(ModelScale) };
        bars.SetActive(false);
        bars.Add<ModelView>(static view => view.ModelName = BarsModel);
        return bars;
    }

    /// <summary>Adds a close-up camera, inactive at first, that looks at an object of the given size.</summary>
    public static VirtualCamera AddCloseUpCamera(SceneObject root, Vector3 size)
    {
        var place = new SceneObject("close-up", root);
        place.SetActive(false);
        return place.Add<BuildingCloseUpCamera>(camera =>
        {
            camera.Priority = 10;
            camera.FollowedObject = new SceneObject("middle", root);
            camera.SetBuildingSize(size);
        });
    }
}
