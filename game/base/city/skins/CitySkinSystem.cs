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
    TownLook? look;

    /// <summary>The id of the skin that is shown; empty for the default look.</summary>
    public string shownSkinId { get; private set; } = "";

    protected override void OnStarted() => LoadSkinCity().Forget();

    /// <summary>Applies the owner's skin as soon as the lots exist.</summary>
    async Task LoadSkinCity()
    {
        await HelperCore.WaitUntil(() => IsDestroyed || Containers.Get<RuntimeCityReferencesScriptable>().Data.LotsView.Length > 0);
        if (!IsDestroyed && Containers.Get<RuntimePlayerSkinsScriptable>().Data.GetAppliedCitySkin() is { } skin)
            LoadModelSkinCity(skin.skinConfigId);
    }

    /// <summary>Shows a skin as a preview, even if the player doesn't own it. An unknown id shows the default look.</summary>
    public void EditSkinCity(string skinId, Action? callbackEndLoad = null)
    {
        this.callbackEndLoad = callbackEndLoad;
        LoadModelSkinCity(Containers.Get<SettingsSkinsScriptable>().Data.skins.Exists(skin => skin.id == skinId) ? skinId : "");
    }

    void LoadModelSkinCity(string skinId)
    {
        var before = shownSkinId;
        shownSkinId = skinId;
        look?.Leave();
        look = null;
        Paint(defaultCity, before, skinId);
        Paint(buildings, before, TownLook.ReachesHouses(skinId) ? skinId : "");
        look = TownLook.Of(skinId, defaultCity);
        callbackEndLoad?.Invoke();
    }

    /// <summary>Applies the current skin to an object that was added later.</summary>
    public static void Dress(SceneObject thing)
    {
        if (thing.World.Scenes.Find<CitySkinSystem>() is { shownSkinId: { Length: > 0 } skinId } && TownLook.ReachesHouses(skinId))
            Paint(thing, "", skinId);
    }

    /// <summary>Replaces one city skin by another on all models below an object. Their other skins stay.</summary>
    static void Paint(SceneObject place, string before, string skinId)
    {
        foreach (var part in place.GetAllInBranch<ModelView>(withInactive: true))
            part.Skin = string.Join(',', part.Skin.Split(',').Where(own => own.Length > 0 && own != before).Concat(skinId.Length == 0 ? [] : [skinId]));
    }

    /// <summary>Moves the camera so that it shows the whole city while the player chooses a skin.</summary>
    public void ShowCityCamera() => Send(new TriggerChangeSecondaryVirtualCamera(cityCamera, null, cameraTime, menuCameraOffset));
}
