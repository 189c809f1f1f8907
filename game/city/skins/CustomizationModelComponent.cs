namespace Vantor;

/// <summary>Dresses a building's model in the skins that the player has put on this very building.</summary>
public class CustomizationModelComponent : Component
{
    public ModelView model = null!;

    /// <summary>Whether there are skins for a model: each is a set of colours of the model, under the skin's id.</summary>
    public static bool Suits(Model model) => Containers.Get<SettingsSkinsScriptable>().Data.skins.Exists(skin => model.Skins.Contains(skin.id));

    /// <summary>Shows what the record says now; an area without a skin keeps its own colours.</summary>
    public void LoadCustomizableAreas()
    {
        if (Object.GetInParents<BuildingView>() is not { } building || !Enum.TryParse<SkinType>(building.GetBuildingType().ToString(), out var type))
            return;
        var (skins, id) = (Containers.Get<RuntimePlayerSkinsScriptable>().Data, building.GetPlayerBuildingId() ?? "");
        var areas = Containers.Get<SettingsSkinsScriptable>().Data.types.Find(kind => kind.id == type)?.subTypes ?? [];
        model.Skin = string.Join(',', areas.Select(area => skins.GetSkinByPlacement(type, RuntimePlayerSkinsScriptable.GetPlacement(type, area, id))?.skinConfigId).OfType<string>());
    }
}
