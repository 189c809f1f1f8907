namespace Vantor;

/// <summary>
/// Shows the skin that the player has chosen for the whole city. A skin changes the colours and the light, and can add objects such as snowmen.
/// </summary>
public class CitySkinSystem : Component
{
    public VirtualCamera? cityCamera;

    /// <summary>How many seconds the view takes to move to <see cref="cityCamera"/>.</summary>
    public float cameraTime = 0.5f;
    public Vector2 menuCameraOffset = new(0.5f, 0.6f);

    /// <summary>The parent object of the land, the streets and the lots. It doesn't contain the buildings that the player has placed on the lots.</summary>
    public SceneObject defaultCity = null!;

    /// <summary>The parent object of all buildings on lots.</summary>
    public SceneObject buildings = null!;

    Action? callbackEndLoad;
    CitySkinEffects? skinEffects;

    /// <summary>The id of the visible skin. Empty if the city has no skin.</summary>
    public string shownSkinId { get; private set; } = "";

    protected override void OnStarted() => LoadSkinCity().Forget();

    /// <summary>Waits until the city's building plots exist, and then shows the city skin that the city's owner has chosen.</summary>
    async Task LoadSkinCity()
    {
        await HelperCore.WaitUntil(() => IsDestroyed || GameData.City.LotsView.Length > 0);
        if (IsDestroyed)
            return;

        var chosenSkin = GameData.Get<RuntimePlayerSkinsScriptable>().Data.GetAppliedCitySkin();
        if (chosenSkin is not null)
            LoadModelSkinCity(chosenSkin.skinConfigId);
    }

    /// <summary>Previews a skin on the city, even if the player doesn't own it. If there is no skin with this id, shows the city without a skin.</summary>
    public void EditSkinCity(string skinId, Action? callbackEndLoad = null)
    {
        this.callbackEndLoad = callbackEndLoad;
        var skinExists = GameData.Get<SettingsSkinsScriptable>().Data.skins.Exists(skin => skin.id == skinId);
        LoadModelSkinCity(skinExists ? skinId : "");
    }

    /// <summary>Shows a skin in place of the previous one. An empty id shows the city without a skin.</summary>
    void LoadModelSkinCity(string skinId)
    {
        var previousSkinId = shownSkinId;
        shownSkinId = skinId;

        skinEffects?.Remove();
        ReplaceSkin(defaultCity, previousSkinId, skinId);

        // some skins don't change the buildings
        var skinIdOfBuildings = CitySkinEffects.ChangesBuildings(skinId) ? skinId : "";
        ReplaceSkin(buildings, previousSkinId, skinIdOfBuildings);
        skinEffects = CitySkinEffects.Create(skinId, defaultCity);

        // tells the menu for choosing skins that the new skin is visible
        callbackEndLoad?.Invoke();
    }

    /// <summary>Shows the city's skin on a building that has just been loaded.</summary>
    public static void ApplyCitySkinTo(SceneObject building)
    {
        // the storage can also get a new model while the city is hidden
        var citySkinId = building.World.Scenes.Find<CitySkinSystem>(withInactive: true)?.shownSkinId ?? "";
        if (CitySkinEffects.ChangesBuildings(citySkinId))
            ReplaceSkin(building, previousSkinId: "", citySkinId);
    }

    /// <summary>Replaces the city's previous skin by its new one on all models below an object. Keeps all other skins of these models.</summary>
    static void ReplaceSkin(SceneObject parent, string previousSkinId, string skinId)
    {
        foreach (var model in parent.GetAllInBranch<ModelView>(withInactive: true))
        {
            // a model can have several skins, separated by commas
            var skins = model.SkinName.Split(',').Where(skin => skin.Length > 0 && skin != previousSkinId);
            if (skinId.Length > 0)
                skins = skins.Append(skinId);
            model.SkinName = string.Join(',', skins);
        }
    }

    /// <summary>Moves the camera back, so that the player sees the whole city while choosing a skin.</summary>
    public void ShowCityCamera() => HelperCore.ShowSecondaryCamera(cityCamera, menuCameraOffset, secondsUntilArrival: cameraTime);
}
