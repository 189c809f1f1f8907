namespace Vantor;

/// <summary>Shows the city's land in the skin that its owner has put on it, or in another one to try it. A skin is the same land in other colours.</summary>
public class CitySkinSystem : Component
{
    public VirtualCamera? cityCamera;

    /// <summary>Seconds of the way to <see cref="cityCamera"/>.</summary>
    public float cameraTime = 0.5f;
    public Vector2 menuCameraOffset = new(0.5f);

    /// <summary>Everything below it belongs to the land.</summary>
    public SceneObject defaultCity = null!;

    /// <summary>What each part of the land wears besides.</summary>
    readonly Dictionary<ModelView, string> ownSkins = [];
    Action? callbackEndLoad;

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
        shownSkinId = skinId;
        foreach (var part in defaultCity.GetAllInBranch<ModelView>(withInactive: true))
        {
            if (!ownSkins.TryGetValue(part, out var own))
                ownSkins[part] = own = part.Skin;
            part.Skin = skinId.Length == 0 ? own : own.Length == 0 ? skinId : $"{own},{skinId}";
        }
        callbackEndLoad?.Invoke();
    }

    /// <summary>Looks at the whole city while the player chooses.</summary>
    public void ShowCityCamera() => Send(new TriggerChangeSecondaryVirtualCamera(cityCamera, null, cameraTime, menuCameraOffset));
}
