namespace Vantor;

/// <summary>
/// Shows the city in the skin that its owner has chosen, or in another one as a preview. A skin changes the colours and the light, and can add objects.
/// </summary>
public class CitySkinSystem : Component
{
    public VirtualCamera? cityCamera;

    /// <summary>Seconds that the camera takes to move to <see cref="cityCamera"/>.</summary>
    public float cameraTime = 0.5f;
    public Vector2 menuCameraOffset = new(0.5f, 0.6f);

    /// <summary>The parent of everything in the city except the buildings on the lots.</summary>
    public SceneObject defaultCity = null!;

    /// <summary>The parent of the buildings on the lots.</summary>
    public SceneObject buildings = null!;

    Action? callbackEndLoad;
    CitySkinEffects? look;

    /// <summary>The id of the skin that is shown; empty for the default look.</summary>
    public string shownSkinId { get; private set; } = "";

    protected override void OnStarted() => LoadSkinCity().Forget();

    /// <summary>Applies the owner's skin as soon as the lots exist.</summary>
    async Task LoadSkinCity()
    {
        await HelperCore.WaitUntil(() => IsDestroyed || DataContainers.Get<RuntimeCityReferencesScriptable>().Data.LotsView.Length > 0);
        if (!IsDestroyed && DataContainers.Get<RuntimePlayerSkinsScriptable>().Data.GetAppliedCitySkin() is { } skin)
            LoadModelSkinCity(skin.skinConfigId);
    }

    /// <summary>Shows a skin as a preview, even if the player doesn't own it. An unknown id shows the default look.</summary>
    public void EditSkinCity(string skinId, Action? callbackEndLoad = null)
    {
        this.callbackEndLoad = callbackEndLoad;
        LoadModelSkinCity(DataContainers.Get<SettingsSkinsScriptable>().Data.skins.Exists(skin => skin.id == skinId) ? skinId : "");
    }

    void LoadModelSkinCity(string skinId)
    {
        var before = shownSkinId;
        shownSkinId = skinId;
        look?.Remove();
        look = null;
        ReplaceSkin(defaultCity, before, skinId);
        ReplaceSkin(buildings, before, CitySkinEffects.ChangesBuildings(skinId) ? skinId : "");
        look = CitySkinEffects.Create(skinId, defaultCity);
        callbackEndLoad?.Invoke();
    }

    /// <summary>Applies the current skin to an object that was added later.</summary>
    public static void ApplySkinTo(SceneObject thing)
    {
        if (thing.World.Scenes.Find<CitySkinSystem>() is { shownSkinId: { Length: > 0 } skinId } && CitySkinEffects.ChangesBuildings(skinId))
            ReplaceSkin(thing, "", skinId);
    }

    /// <summary>Replaces one city skin by another on all models below an object. Their other skins stay.</summary>
    static void ReplaceSkin(SceneObject place, string before, string skinId)
    {
        foreach (var part in place.GetAllInBranch<ModelView>(withInactive: true))
            part.Skin = string.Join(',', part.Skin.Split(',').Where(own => own.Length > 0 && own != before).Concat(skinId.Length == 0 ? [] : [skinId]));
    }

    /// <summary>Moves the camera so that it shows the whole city while the player chooses a skin.</summary>
    public void ShowCityCamera() => Send(new TriggerChangeSecondaryVirtualCamera(cityCamera, null, cameraTime, menuCameraOffset));
}
