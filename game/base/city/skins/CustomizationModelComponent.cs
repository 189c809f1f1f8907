namespace Vantor;

/// <summary>Shows the skins that a player has chosen for a building or its parts. Each skin is a model whose name is the skin's id.</summary>
public class CustomizationModelComponent : Component
{
    const float MinAreaSize = 3;

    /// <summary>
    /// The endings of model names for the higher levels of buildings that can have skins. A skin of the whole building can also have a model for each level.
    /// </summary>
    static readonly string[] levelSuffixes = ["_raised", "_grand"];

    static readonly SkinSubType[] possibleAreas = [SkinSubType.MAIN_BUILDING, SkinSubType.GARAGE, SkinSubType.GARDEN, SkinSubType.BACKYARD];

    public CustomizableArea[] customizableArea = [];

    /// <summary>How often each area was told to show another skin.</summary>
    readonly Dictionary<CustomizableArea, int> requestCounts = [];

    /// <summary>The ending that the model's name has at the building's level. Empty at the first level.</summary>
    string levelSuffix = "";

    /// <summary>
    /// Returns the name of the model with those parts of a building that look the same in all skins. If there is none, returns the name of the whole building's
    /// model.
    /// </summary>
    public static string GetFixedPartsModel(string model)
    {
        var fixedPartsModel = $"{GetFirstLevelModel(model)}-ground";
        return ModelLibrary.Shared.ContainsModel(fixedPartsModel) ? fixedPartsModel : model;
    }

    static string GetLevelSuffix(string modelName) => Array.Find(levelSuffixes, modelName.EndsWith) ?? "";

    /// <summary>Returns the name of the model that the building has at its first level.</summary>
    public static string GetFirstLevelModel(string modelName) => modelName[..^GetLevelSuffix(modelName).Length];

    /// <summary>
    /// Divides a building into the parts for which the player can choose skins. If there are no separate models for parts, the whole building is one part.
    /// </summary>
    /// <param name="root">The building's object.</param>
    /// <param name="body">The building's model below this object. The models of the parts are added to it.</param>
    public static CustomizationModelComponent AddToBuilding(SceneObject root, ModelView body, string modelName)
    {
        List<CustomizableArea> areas = [];
        foreach (var subType in possibleAreas)
        {
            var areaModelName = FindAreaModel(modelName, subType);
            if (areaModelName is null)
                continue;

            var areaModel = AddPartModel(body.Object, areaModelName);
            areas.Add(BuildArea(root, body.Object, subType, areaModel));
        }

        if (areas.Count == 0)
            areas.Add(BuildArea(root, body.Object, SkinSubType.MAIN_BUILDING, body));

        return root.Add<CustomizationModelComponent>(component =>
        {
            component.customizableArea = [.. areas];
            component.levelSuffix = GetLevelSuffix(modelName);
        });
    }

    /// <summary>Returns the name of the model for a part of the building, or null if there is none. A part can look the same at all levels.</summary>
    static string? FindAreaModel(string modelName, SkinSubType subType)
    {
        var areaSuffix = $"-{subType}".ToLowerInvariant();
        string[] possibleNames = [modelName + areaSuffix, GetFirstLevelModel(modelName) + areaSuffix];
        return Array.Find(possibleNames, ModelLibrary.Shared.ContainsModel);
    }

    /// <summary>Adds a model that shows one part of the building, either without a skin or with one.</summary>
    static ModelView AddPartModel(SceneObject parent, string modelName)
    {
        var view = new SceneObject(modelName, parent).Add<ModelView>(modelView => modelView.ModelName = modelName);
        BuildingModelFactory.StartAnimations(view, modelName);
        return view;
    }

    /// <summary>Creates one part of a building, with a camera that shows this part while the player chooses a skin for it.</summary>
    /// <param name="skinParent">The object to which the models of skins are added.</param>
    static CustomizableArea BuildArea(SceneObject building, SceneObject skinParent, SkinSubType subType, ModelView defaultSkin)
    {
        // the camera looks at the middle of the part, on the ground
        var bounds = defaultSkin.Model.Bounds;
        var cameraTarget = new SceneObject($"view of {subType}", building)
        {
            LocalPosition = bounds.Centre with { Y = 0 } * BuildingModelFactory.ModelScale,
        };

        // show at least this size, so that the camera doesn't come too near to a small part
        var shownSize = Vector3.Max(bounds.Size, new(MinAreaSize));
        return new()
        {
            subType = subType,
            defaultSkin = defaultSkin,
            skinParent = skinParent,
            areaCamera = BuildingModelFactory.AddCloseUpCamera(cameraTarget, shownSize),
        };
    }

    /// <summary>Shows the skins that the city's owner has chosen for this building.</summary>
    public void LoadCustomizableAreas()
    {
        var building = Object.GetInParents<BuildingView>();
        if (building is null)
            return;

        // the types of skins have the same names as the types of buildings
        var canHaveSkins = Enum.TryParse<SkinType>(building.GetBuildingType().ToString(), out var skinType);
        if (!canHaveSkins)
            return;

        var skins = GameData.Get<RuntimePlayerSkinsScriptable>().Data;
        foreach (var area in customizableArea)
        {
            // the placement is the key under which the chosen skin of this part is stored
            var placement = RuntimePlayerSkinsScriptable.GetPlacement(skinType, area.subType, building.GetPlayerBuildingId() ?? "");
            var chosenSkin = skins.GetSkinByPlacement(skinType, placement);
            LoadCustomizableArea(area, chosenSkin?.skinConfigId, onShown: null).Forget();
        }
    }

    /// <summary>Returns a part of the building. Logs a warning and returns null if the building has no such part.</summary>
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

    /// <summary>Shows a skin on a part of the building, and then runs the callback, even if the skin can't be shown.</summary>
    async Task LoadCustomizableArea(CustomizableArea? area, string? skinId, Action<CustomizableArea?>? onShown)
    {
        try
        {
            if (area is not null)
                await LoadAndShowSkin(area, skinId);
        }
        finally
        {
            onShown?.Invoke(area);
        }
    }

    /// <summary>Loads a skin's model and shows it on a part of the building. If another skin is requested meanwhile, only that one is shown.</summary>
    async Task LoadAndShowSkin(CustomizableArea area, string? skinId)
    {
        var requestNumber = requestCounts.GetValueOrDefault(area) + 1;
        requestCounts[area] = requestNumber;

        var modelName = FindSkinModel(skinId);
        if (modelName is null)
        {
            area.ShowSkin(null);
            return;
        }

        // prepare the model on another thread, because the game would stutter otherwise
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(modelName, State: "")]));
        var isLastRequest = requestNumber == requestCounts[area];
        if (IsDestroyed || !isLastRequest)
            return;

        var model = AddPartModel(area.skinParent, modelName);
        CitySkinSystem.ApplyCitySkinTo(model.Object);
        area.ShowSkin(model);
    }

    /// <summary>Returns the space that a part of the building needs while its skin changes, so that both the shown skin and the new one fit into it.</summary>
    public Task<Box3> GetBoundsOfChange(CustomizableArea area, string? newSkinId)
    {
        var shownModel = (area.customizedSkin.NullIfDestroyed() ?? area.defaultSkin).Model;
        var newModel = FindSkinModel(newSkinId) is { } modelName ? ModelLibrary.Shared.GetModel(modelName) : area.defaultSkin.Model;
        return BackgroundWork.Run(() => shownModel.Bounds.Union(newModel.Bounds));
    }

    /// <summary>Returns the name of a skin's model for the building's level. Null if there is no such skin.</summary>
    string? FindSkinModel(string? skinId)
    {
        if (string.IsNullOrEmpty(skinId))
            return null;

        string[] possibleNames = [skinId + levelSuffix, skinId];
        return Array.Find(possibleNames, ModelLibrary.Shared.ContainsModel);
    }
}
