namespace Vantor;

/// <summary>Shows the skins that the owner has chosen for a building. Each skin is a model that is named after the skin's id.</summary>
public class CustomizationModelComponent : Component
{
    const float MinSize = 3;

    /// <summary>Endings of the model names for higher levels. Skins of the whole building can have them, too.</summary>
    static readonly string[] levelSuffixes = ["_raised", "_grand"];

    static readonly SkinSubType[] areasOfBuildings = [SkinSubType.MAIN_BUILDING, SkinSubType.GARAGE, SkinSubType.GARDEN, SkinSubType.BACKYARD];

    public CustomizableArea[] customizableArea = [];

    readonly Dictionary<CustomizableArea, int> loads = [];
    string levelSuffix = "";

    /// <summary>Returns the model of the parts that skins never replace, or the whole model if it has no such parts.</summary>
    public static string GetFixedPartsModel(string model) =>
        ModelLibrary.Content.Exists($"{GetFirstLevelModel(model)}-ground") ? $"{GetFirstLevelModel(model)}-ground" : model;

    static string GetLevelSuffix(string model) => Array.Find(levelSuffixes, model.EndsWith) ?? "";

    /// <summary>Returns the name of the model for the first level.</summary>
    public static string GetFirstLevelModel(string model) => model[..^GetLevelSuffix(model).Length];

    /// <summary>Creates the areas of a model. A model without separate areas becomes a single one.</summary>
    public static CustomizationModelComponent AddTo(SceneObject root, ModelView body, string model)
    {
        List<CustomizableArea> areas = [];
        foreach (var subType in areasOfBuildings)
            if (FindAreaModel(model, subType) is { } look)
                areas.Add(BuildArea(root, body.Object, subType, BuildAreaModel(body.Object, look)));
        if (areas.Count == 0)
            areas.Add(BuildArea(root, body.Object, SkinSubType.MAIN_BUILDING, body));
        return root.Add<CustomizationModelComponent>(one => (one.customizableArea, one.levelSuffix) = ([.. areas], GetLevelSuffix(model)));
    }

    static string? FindAreaModel(string model, SkinSubType subType)
    {
        var area = $"-{subType}".ToLowerInvariant();
        return Array.Find([model + area, GetFirstLevelModel(model) + area], ModelLibrary.Content.Exists);
    }

    static ModelView BuildAreaModel(SceneObject place, string model)
    {
        var view = new SceneObject(model, place).Add<ModelView>(one => one.ModelName = model);
        BuildingModelFactory.StartAnimations(view, model);
        return view;
    }

    static CustomizableArea BuildArea(SceneObject root, SceneObject place, SkinSubType subType, ModelView look)
    {
        var bounds = look.Model.Bounds;
        var middle = new SceneObject($"view of {subType}", root) { LocalPosition = bounds.Centre with { Y = 0 } * BuildingModelFactory.Scale };
        return new() { subType = subType, defaultSkin = look, place = place, areaCamera = BuildingModelFactory.AddCloseUpCamera(middle,
            Vector3.Max(bounds.Size, new(MinSize))) };
    }

    /// <summary>Shows the skins that the owner has chosen for the building.</summary>
    public void LoadCustomizableAreas()
    {
        if (Object.GetInParents<BuildingView>() is not { } building || !Enum.TryParse<SkinType>(building.GetBuildingType().ToString(), out var type))
            return;
        var skins = DataContainers.Get<RuntimePlayerSkinsScriptable>().Data;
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

    /// <summary>Shows a skin as a preview; null for the default look. The callback runs in any case, even if the skin can't be shown.</summary>
    public void EditCustomizableArea(SkinSubType subType, string? skinId, Action<CustomizableArea?>? shown) =>
        LoadCustomizableArea(GetCustomizableArea(subType), skinId, shown).Forget();

    /// <summary>Loads a skin and shows it. If several are requested, only the last one is shown.</summary>
    async Task LoadCustomizableArea(CustomizableArea? area, string? skinId, Action<CustomizableArea?>? shown)
    {
        try
        {
            if (area is null)
                return;
            var load = loads[area] = loads.GetValueOrDefault(area) + 1;
            var model = Array.Find([skinId + levelSuffix, skinId ?? ""], static name => name.Length > 0 && ModelLibrary.Content.Exists(name));
            if (model is null)
            {
                area.Show(null);
                return;
            }
            // load the model on another thread, so that the game doesn't stutter
            await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes([(model, "")]));
            if (!IsDestroyed && load == loads[area])
            {
                var look = BuildAreaModel(area.place, model);
                CitySkinSystem.ApplySkinTo(look.Object);
                area.Show(look);
            }
        }
        finally
        {
            shown?.Invoke(area);
        }
    }
}
