namespace Vantor;

/// <summary>Makes the models of the city's buildings known by the addresses under which records and settings ask for them.</summary>
public static class BuildingModels
{
    /// <summary>How much larger than drawn the buildings stand on their lots.</summary>
    public const float Scale = 1.08f;

    /// <summary>The state in which a model is a ruin.</summary>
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

    /// <summary>Puts all models together that a city is about to show.</summary>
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

    /// <summary>Stands for a model that is missing or fails.</summary>
    public static SceneObject BuildStandIn(SceneObject parent)
    {
        using var _ = parent.World.Build();
        return Build(parent, "cottage");
    }

    /// <summary>A building's model with all that its view needs.</summary>
    /// <param name="ground">What stands at first, where the model is put together of parts that come and go.</param>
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

    /// <summary>The room that a scaffold around a model takes.</summary>
    public static Vector3 ScaffoldOf(Model model) => model.Bounds.Size * Scale + new Vector3(0.6f, 0.4f, 0.6f);

    /// <summary>Lets the parts of a model move, and its chimney smoke.</summary>
    public static void Wake(ModelView view, string model)
    {
        LivingBuilding.Wake(view);
        // where people work, the smoke tells whether they do
        if (!view.World.Assets.Exists($"{CustomizationModelComponent.BaseOf(model)}_activity_checker"))
            Town.AddSmoke(view);
    }

    /// <summary>Smoke rises over a house in which people work; where they wait, they doze.</summary>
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

    /// <summary>Looks from near by at what stands on a place.</summary>
    public static VirtualCamera BuildCamera(SceneObject root, Vector3 size)
    {
        var place = new SceneObject("close-up", root);
        place.SetActive(false);
        // what it follows can stand anywhere on the screen: beside a panel, for instance
        var middle = new SceneObject("middle", root) { LocalPosition = new(0, size.Y * 0.42f, 0) };
        return place.Add<CloseUp>(camera =>
        {
            camera.Priority = 10;
            camera.Follow = middle;
            camera.size = size;
        });
    }
}
