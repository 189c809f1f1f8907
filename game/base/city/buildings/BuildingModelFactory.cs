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

    /// <summary>Registers the models of all buildings and of the construction sites, so that they can be loaded by their names.</summary>
    public static void RegisterModels(Assets assets)
    {
        foreach (var container in GameData.Get<DatabaseBuildingsScriptable>().RecordContainers)
        {
            var building = container.Data;
            var hasLevels = building.buildingsData.Length > 1;
            var skinType = GetSkinType(building.buildingType);

            // several levels can have the same model
            var models = building.buildingsData.Select(static level => level.addressableId).Distinct();
            foreach (var model in models)
                RegisterWithBrokenState(assets, model, hasLevels, skinType);
            RegisterConstructionSite(assets, building.sizeOnGrid);
        }
    }

    /// <summary>Registers the construction site for buildings of this size. There is an address for each size, but all have the same model.</summary>
    static void RegisterConstructionSite(Assets assets, GridCell size)
    {
        var address = $"construction_{size.x}x{size.y}";
        assets.RegisterTemplate(address, static parent => BuildModel(parent, ConstructionModel));
    }

    /// <summary>Returns the type of skins for a building. It has the same name as the type of the building.
    /// NONE if the building can't have any skins.</summary>
    static SkinType GetSkinType(BuildingType buildingType) =>
        Enum.TryParse<SkinType>(buildingType.ToString(), out var skinType) ? skinType : SkinType.NONE;

    /// <summary>Builds the meshes of all buildings of a city in advance, so that they appear without a delay.</summary>
    public static void PreloadCityMeshes(PlayerCityData city)
    {
        var shownModels = city.buildingsData.Select(GetShownModelAndState);
        ModelLibrary.Shared.BuildMeshes(shownModels.Where(static shown => ModelLibrary.Shared.ContainsModel(shown.Model)));
    }

    /// <summary>Returns the name of the model that shows a building in its current state, and the name of the model's own state.</summary>
    static (string Model, string State) GetShownModelAndState(BuildingSaveData building)
    {
        const string normalState = "";
        var model = building.GetBuildingData()?.addressableId ?? "";
        if (building.cityBuildingStatus == BuildingStatus.BROKEN || ConstructionSiteView.IsRepairSite(building))
            return (model, BrokenStateName);
        if (building.cityBuildingStatus == BuildingStatus.BUILDING)
            return (ConstructionModel, normalState);
        return (model, normalState);
    }

    static void RegisterWithBrokenState(Assets assets, string model, bool hasLevels, SkinType skinType)
    {
        if (!ModelLibrary.Shared.ContainsModel(model))
            return;

        assets.RegisterTemplate(model, parent => BuildModel(parent, model, hasLevels: hasLevels, skins: skinType));
        assets.RegisterTemplate($"{model}_{BrokenStateName}", parent => BuildModel(parent, model, BrokenStateName));
    }

    /// <summary>Builds a simple house, which replaces a model that is missing or fails to load.</summary>
    public static SceneObject BuildPlaceholderHouse(SceneObject parent)
    {
        // let the components start when the whole house is built
        using var _ = parent.World.DelayComponentCreation();
        return BuildModel(parent, "cottage");
    }

    /// <summary>Builds a building's model, with its collider, close-up camera and effects.</summary>
    /// <param name="state">The state of the model, such as <see cref="BrokenStateName"/>. Empty for an intact building.</param>
    /// <param name="hasLevels">Whether the building can be upgraded. It then has a scaffold and workers.</param>
    /// <param name="baseModel">The name of a model that is shown instead of the building's own one, such as a bare foundation to which the caller adds further
    /// parts. Null shows the building's own model.</param>
    public static SceneObject BuildModel(SceneObject? parent, string model,
        string state = "", bool hasLevels = false, SkinType skins = SkinType.NONE, string? baseModel = null)
    {
        var isIntact = state.Length == 0;
        var isConstructionSite = model == ConstructionModel;
        var root = new SceneObject(model, parent) { Layer = (int)LayerType.BUILDING };
        var body = new SceneObject("body", root) { LocalScale = new(ModelScale) };
        var view = body.Add<ModelView>(modelView =>
        {
            // an intact building with skins has a model without the parts that the skins replace
            var ownModel = isIntact ? CustomizationModelComponent.GetFixedPartsModel(model) : model;
            modelView.ModelName = baseModel ?? ownModel;
            modelView.ModelStateName = state;
        });

        // only an intact building has skins and moving parts
        var hasSkins = isIntact && skins != SkinType.NONE;
        var customization = hasSkins ? CustomizationModelComponent.AddToBuilding(root, view, model) : null;
        if (isIntact && !isConstructionSite)
            StartAnimations(view, model);

        // the area that accepts taps is as large as the model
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
            component.useColliderDefaultHeight = !isConstructionSite;
            component.customizationModelComponent = customization;

            // the additions for broken buildings, construction sites, and buildings that can be upgraded
            if (state == BrokenStateName)
                component.shadowModel = BuildBars(root);
            if (isConstructionSite)
                root.Add<ConstructionSiteView>(site => site.siteModel = view);
            if (isIntact && hasLevels)
            {
                component.buildingActivityComponent = AddActivityEffects(root, view);
                component.upgradeAnimator = root.Add<UpgradeScaffold>(scaffold =>
                    scaffold.scaffoldSize = GetScaffoldSize(ModelLibrary.Shared.GetModel(model)));
            }
        });
        return root;
    }

    /// <summary>Returns the size of the scaffold around a model, in metres.</summary>
    public static Vector3 GetScaffoldSize(Model model) => model.Bounds.Size * ModelScale + new Vector3(0.6f, 0.4f, 0.6f);

    /// <summary>Starts the model's moving parts, and the smoke of its chimney.</summary>
    public static void StartAnimations(ModelView view, string model)
    {
        MovingPartAnimator.AddToModel(view);

        // only buildings with workers have an asset that checks the workers' activity
        var firstLevelModel = CustomizationModelComponent.GetFirstLevelModel(model);
        var hasWorkers = view.World.Assets.Exists($"{firstLevelModel}_activity_checker");

        // if there are workers, the chimney only smokes while they are busy
        if (!hasWorkers)
            CityModelBuilder.AddChimneySmoke(view);
    }

    /// <summary>Adds two effects to a building: smoke while its workers are busy, and a sleep symbol while they are idle.</summary>
    static BuildingActivityComponent AddActivityEffects(SceneObject root, ModelView view)
    {
        var top = new Vector3(0, view.Model.Bounds.Max.Y * ModelScale, 0);
        var smokePoint = view.Model.FindPoint("smoke");
        var chimney = smokePoint is null ? top : smokePoint.ToPart.Translation * ModelScale;
        return root.Add<BuildingActivityComponent>(activity => activity.buildingActivitiesData =
        [
            new(BuildingActivity.WORKING, new ParticlesFeedback(root, ParticleStyle.Smoke, chimney)),
            new(BuildingActivity.IDLE, new ParticlesFeedback(root, sleepStyle, top)),
        ]);
    }

    /// <summary>Adds the road barriers in front of a broken building. They are hidden at first.</summary>
    static SceneObject BuildBars(SceneObject root)
    {
        var bars = new SceneObject(BarsModel, root) { LocalScale = new(ModelScale) };
        bars.SetActive(false);
        bars.Add<ModelView>(static view => view.ModelName = BarsModel);
        return bars;
    }

    /// <summary>Adds a close-up camera, inactive at first, that looks at an object of the given size.</summary>
    public static BuildingCloseUpCamera AddCloseUpCamera(SceneObject root, Vector3 size)
    {
        var cameraObject = new SceneObject("close-up", root);
        cameraObject.SetActive(false);
        return cameraObject.Add<BuildingCloseUpCamera>(camera =>
        {
            camera.Priority = 10;

            // SetBuildingSize moves this point to the middle of the building
            camera.FollowedObject = new SceneObject("middle", root);
            camera.SetBuildingSize(size);
        });
    }
}
