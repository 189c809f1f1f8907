namespace Vantor;

/// <summary>Base of the cards of the build menu: one thing that may stand in the city, and whether it may right now.</summary>
public abstract class BaseBuildingButton : Component
{
    /// <summary>Remembers for each card how many of its kind were allowed when the player last saw it.</summary>
    const string ADVISE_BUILDING_KEY = "advise_building_{0}";

    public OverrideMaterialController overrideMaterial = null!;
    public Text txtBuildingName = null!;
    public Image icon = null!;
    public SceneObject lockedIcon = null!, adviseNewBuilding = null!;

    AddressableAsset<Picture>? loadedIcon;
    string loadedId = "";

    public bool canPlace { get; protected set; } = true;

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static PlayerCityData City => Containers.Get<RuntimePlayerCityScriptable>().Data;

    protected override void OnCreated() => StringTables.Changed += SetNameBuilding;

    protected override void OnDestroyed()
    {
        StringTables.Changed -= SetNameBuilding;
        loadedIcon?.Dispose();
    }

    public abstract void Fill(string settingsBuildingId);

    protected abstract void SetCanPlace(bool editNotices);

    public abstract string GetSettingBuildingId();

    public virtual string GetIconBuildingId() => GetSettingBuildingId();

    public abstract BuildingType GetBuildingType();

    public abstract GridCell GetBuildingSize();

    public abstract string GetBuildingLocalizedName();

    public abstract string GetBuildingLocalizedDescription();

    /// <summary>How many of its kind stand in the city.</summary>
    public abstract int GetAmountByTypeBuilding();

    /// <summary>The player's level from which on it is offered.</summary>
    public abstract int GetUnlockLevelBuilding();

    public virtual void UpdateVisual() => SetNameBuilding();

    /// <summary>Looks again whether it may be placed.</summary>
    /// <param name="editNotices">The player sees the card: what is new on it counts as seen.</param>
    public void UpdateCanPlace(bool editNotices)
    {
        ResetCanPlace();
        SetCanPlace(editNotices);
    }

    protected virtual void ResetCanPlace() => canPlace = true;

    protected void SetNameBuilding() => txtBuildingName.Content = GetBuildingLocalizedName();

    protected void ShowLocked()
    {
        lockedIcon.SetActive(!canPlace);
        if (canPlace)
            overrideMaterial.Undo();
        else
            overrideMaterial.SetMaterial();
    }

    protected async Task LoadIcon(string id)
    {
        if (id == loadedId)
            return;
        loadedId = id;
        var loaded = await HelperCity.LoadIcon(id, icon, loadedIcon);
        if (IsDestroyed)
            loaded.Dispose();
        else
            loadedIcon = loaded;
    }

    public Picture? GetLoadedIcon() => loadedIcon?.GetResult();

    // --- what is new

    public bool CheckActiveNotice() => adviseNewBuilding.ActiveSelf;

    protected void SetAdvice(bool show) => adviseNewBuilding.SetActive(show);

    string AdviceKey => string.Format(ADVISE_BUILDING_KEY, GetSettingBuildingId());

    protected bool CheckHasSeenAdvice(int limit) => PlayerPrefs.GetInt(AdviceKey, -1) == limit;

    /// <summary>A card is new again when more of its kind are allowed than the player has seen. The mark stays as long as he looks at it.</summary>
    protected void UpdateAdvice(int limit, bool editNotices)
    {
        if (canPlace && editNotices)
            PlayerPrefs.SetInt(AdviceKey, limit);
        else if (canPlace && !CheckActiveNotice() && !CheckHasSeenAdvice(limit))
            SetAdvice(true);
        else if (CheckActiveNotice() && CheckHasSeenAdvice(limit))
            SetAdvice(false);
    }

    public void OnClick() => Send(new TriggerInfoBuilding(GetBuildingType(), Object));
}
