namespace Vantor;

/// <summary>Shows the city's land in the skin that its owner has put on it, or in another one to try it. A skin is the same land in other colours, with a light and things of its own.</summary>
public class CitySkinSystem : Component
{
    public VirtualCamera? cityCamera;

    /// <summary>Seconds of the way to <see cref="cityCamera"/>.</summary>
    public float cameraTime = 0.5f;
    public Vector2 menuCameraOffset = new(0.5f, 0.6f);

    /// <summary>Everything below it belongs to the land.</summary>
    public SceneObject defaultCity = null!;

    /// <summary>Holds what stands on the lots.</summary>
    public SceneObject buildings = null!;

    Action? callbackEndLoad;
    TownLook? look;

    /// <summary>Empty for the land's own colours.</summary>
    public string shownSkinId { get; private set; } = "";

    protected override void OnStarted() => LoadSkinCity().Forget();

    /// <summary>The lots take their looks with the record of the city.</summary>
    async Task LoadSkinCity()
    {
        await HelperCore.WaitUntil(() => IsDestroyed || Containers.Get<RuntimeCityReferencesScriptable>().Data.LotsView.Length > 0);
        if (!IsDestroyed && Containers.Get<RuntimePlayerSkinsScriptable>().Data.GetAppliedCitySkin() is { } skin)
            LoadModelSkinCity(skin.skinConfigId);
    }

    /// <summary>Shows a skin, whoever owns it; an unknown one stands for the land's own colours.</summary>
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

    /// <summary>Paints what has just come to a lot like the rest of the town.</summary>
    public static void Dress(SceneObject thing)
    {
        if (thing.World.Scenes.Find<CitySkinSystem>() is { shownSkinId: { Length: > 0 } skinId } && TownLook.ReachesHouses(skinId))
            Paint(thing, "", skinId);
    }

    /// <summary>What the parts wear besides stays.</summary>
    static void Paint(SceneObject place, string before, string skinId)
    {
        foreach (var part in place.GetAllInBranch<ModelView>(withInactive: true))
            part.Skin = string.Join(',', part.Skin.Split(',').Where(own => own.Length > 0 && own != before).Concat(skinId.Length == 0 ? [] : [skinId]));
    }

    /// <summary>Looks at the whole city while the player chooses.</summary>
    public void ShowCityCamera() => Send(new TriggerChangeSecondaryVirtualCamera(cityCamera, null, cameraTime, menuCameraOffset));
}
