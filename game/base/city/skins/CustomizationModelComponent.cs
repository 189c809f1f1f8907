namespace Vantor;

/// <summary>Shows the skins that a player has chosen for a building or its parts. Each skin is a model whose name is the skin's id.</summary>
public class CustomizationModelComponent : Component
{
    const float MinAreaSize = 3;

    /// <summary>
    /// The endings of model names for the higher levels of buildings that can have skins. A skin of the whole building can also have a model for each level.
    /// </summary>
    static readonly string[] levelSuffixes = ["_raised", "_grand"];

    static readonly SkinSubType[] areasOfBuildings = [SkinSubType.MAIN_BUILDING, SkinSubType.GARAGE, SkinSubType.GARDEN, SkinSubType.BACKYARD];

    public CustomizableArea[] customizableArea = [];

    readonly Dictionary<CustomizableArea, int> loadCounts = [];
    string levelSuffix = "";

    /// <summary>
    /// Returns the name of the model with those parts of a building that look the same in all skins. If there is none, returns the name of the whole building's
    /// model.
    /// </summary>
    public static string GetFixedPartsModel(string model) =>
        ModelLibrary.Shared.ContainsModel($"{GetFirstLevelModel(model)}-ground") ? $"{GetFirstLevelModel(model)}-ground" : model;

    static string GetLevelSuffix(string modelName) => Array.Find(levelSuffixes, modelName.EndsWith) ?? "";

    /// <summary>Returns the name of the model that the building has at its first level.</summary>
    public static string GetFirstLevelModel(string modelName) => modelName[..^GetLevelSuffix(modelName).Length];

    /// <summary>
    /// Divides a building into the parts for which the player can choose skins. If there are no separate models for parts, the whole building is one part.
    /// </summary>
    public static CustomizationModelComponent AddToBuilding(SceneObject root, ModelView body, string modelName)
    {
        List<CustomizableArea> areas = [];
        foreach (var subType in areasOfBuildings)
            if (FindAreaModel(modelName, subType) is { } areaModel)
                areas.Add(BuildArea(root, body.Object, subType, BuildAreaModel(body.Object, areaModel)));
        if (areas.Count == 0)
            areas.Add(BuildArea(root, body.Object, SkinSubType.MAIN_BUILDING, body));
        return root.Add<CustomizationModelComponent>(component =>
            (component.customizableArea, component.levelSuffix) = ([.. areas], GetLevelSuffix(modelName)));
    }

    static string? FindAreaModel(string modelName, SkinSubType subType)
    {
        var area = $"-{subType}".ToLowerInvariant();
        return Array.Find([modelName + area, GetFirstLevelModel(modelName) + area], ModelLibrary.Shared.ContainsModel);
    }

    static ModelView BuildAreaModel(SceneObject parent, string modelName)
    {
        var view = new SceneObject(modelName, parent).Add<ModelView>(modelView => modelView.ModelName = modelName);
        BuildingModelFactory.StartAnimations(view, modelName);
        return view;
    }

    static CustomizableArea BuildArea(SceneObject root, SceneObject place, SkinSubType subType, ModelView defaultSkin)
    {
        var bounds = defaultSkin.Model.Bounds;
        var middle = new SceneObject($"view of {subType}", root) { LocalPosition = bounds.Centre with { Y = 0 } * BuildingModelFactory.ModelScale };
        return new()
        {
            subType = subType, defaultSkin = defaultSkin, skinParent = place,
            areaCamera = BuildingModelFactory.AddCloseUpCamera(middle, Vector3.Max(bounds.Size, new(MinAreaSize))),
        };
    }

    /// <summary>Shows the skins that the city's owner has chosen for this building.</summary>
    public void LoadCustomizableAreas()
    {
        if (Object.GetInParents<BuildingView>() is not { } building || !Enum.TryParse<SkinType>(building.GetBuildingType().ToString(), out var type))
            return;

        var skins = GameData.Get<RuntimePlayerSkinsScriptable>().Data;
        foreach (var area in customizableArea)
            LoadCustomizableArea(area, skins.GetSkinByPlacement(type,
                RuntimePlayerSkinsScriptable.GetPlacement(type, area.subType, building.GetPlayerBuildingId() ?? ""))?.skinConfigId, null).Forget();
    }

    public CustomizableArea? GetCustomizableArea(SkinSubType subType)
    {
        var area = Array.Find(customizableArea, area => area.subType == subType);
        if (area is null)
            Log.Warning($"Not found Customizable Area: {subType} - Building Config Id: {Object.GetInParents<BuildingView>()?.GetSettingBuildingId()}");
        return area;
    }

    /// <summary>Previews a skin on a part of the building. Null shows the part without a skin. The callback runs even if the skin can't be shown.</summary>
    public void EditCustomizableArea(SkinSubType subType, string? skinId, Action<CustomizableArea?>? onShown) =>
        LoadCustomizableArea(GetCustomizableArea(subType), skinId, onShown).Forget();

    /// <summary>Loads a skin's model and shows it on a part of the building. If another skin is requested meanwhile, only that one is shown.</summary>
    async Task LoadCustomizableArea(CustomizableArea? area, string? skinId, Action<CustomizableArea?>? onShown)
    {
        try
        {
            if (area is null)
                return;

            var loadId = loadCounts[area] = loadCounts.GetValueOrDefault(area) + 1;
            var model = Array.Find([skinId + levelSuffix, skinId ?? ""], static name => name.Length > 0 && ModelLibrary.Shared.ContainsModel(name));
            if (model is null)
            {
                area.ShowSkin(null);
                return;
            }

            // build the model on another thread, because the game would stutter otherwise
            await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(model, "")]));
            if (!IsDestroyed && loadId == loadCounts[area])
            {
                var modelView = BuildAreaModel(area.skinParent, model);
                CitySkinSystem.ApplyCitySkinTo(modelView.Object);
                area.ShowSkin(modelView);
            }
        }
        finally
        {
            onShown?.Invoke(area);
        }
    }
}
