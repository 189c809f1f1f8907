namespace Vantor;

/// <summary>Base of the cards in the build menu. A card offers one building and shows whether the player can place it now.</summary>
public abstract class BaseBuildingButton : Component
{
    /// <summary>
    /// Format of the preference key for the allowed number of buildings that the player last saw on a building's card. {0} is the id of the building.
    /// </summary>
    const string ADVISE_BUILDING_KEY = "advise_building_{0}";

    public OverrideMaterialController overrideMaterial = null!;
    public Text txtBuildingName = null!;
    public Image icon = null!;
    public SceneObject lockedIcon = null!, adviseNewBuilding = null!;

    AddressableAsset<Picture>? loadedIcon;
    string loadedId = "";

    public bool canPlace { get; protected set; } = true;

    protected override void OnCreated() => StringTables.TextsChanged += SetNameBuilding;

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= SetNameBuilding;
        loadedIcon?.Dispose();
    }

    public abstract void Fill(string settingsBuildingId);

    protected abstract void SetCanPlace(bool isCardVisible);

    public abstract string GetSettingBuildingId();

    public virtual string GetIconBuildingId() => GetSettingBuildingId();

    public abstract BuildingType GetBuildingType();

    public abstract GridCell GetBuildingSize();

    public abstract string GetBuildingLocalizedName();

    public abstract string GetBuildingLocalizedDescription();

    /// <summary>Returns how many buildings of this kind are in the city.</summary>
    public abstract int GetAmountByTypeBuilding();

    /// <summary>Returns the player level at which the building is offered.</summary>
    public abstract int GetUnlockLevelBuilding();

    public virtual void UpdateVisual() => SetNameBuilding();

    /// <summary>Updates whether the building can be placed.</summary>
    /// <param name="editNotices">True if the player can see the card. Its "new" badge then counts as seen.</param>
    public void UpdateCanPlace(bool editNotices)
    {
        ResetCanPlace();
        SetCanPlace(isCardVisible: editNotices);
    }

    protected virtual void ResetCanPlace() => canPlace = true;

    protected void SetNameBuilding() => txtBuildingName.Content = GetBuildingLocalizedName();

    /// <summary>Shows a padlock and another material while the building can't be placed.</summary>
    protected void UpdateLockedStyle()
    {
        lockedIcon.SetActive(!canPlace);
        if (canPlace)
            overrideMaterial.Undo();
        else
            overrideMaterial.SetMaterial();
    }

    /// <summary>Shows another picture on the card, and releases the previous one. Does nothing if the card already shows it.</summary>
    protected async Task LoadIcon(string id)
    {
        if (id == loadedId)
            return;

        loadedId = id;
        var loaded = await HelperCity.LoadIcon(id, icon, previous: loadedIcon);
        if (IsDestroyed)
            loaded.Dispose();
        else
            loadedIcon = loaded;
    }

    public Picture? GetLoadedIcon() => loadedIcon?.GetResult();

    // --- "new" badge

    public bool CheckActiveNotice() => adviseNewBuilding.IsActiveSelf;

    protected void SetAdvice(bool show) => adviseNewBuilding.SetActive(show);

    /// <summary>Preference key for the number that the player last saw on this card.</summary>
    string SeenNumberKey => string.Format(ADVISE_BUILDING_KEY, GetSettingBuildingId());

    /// <summary>Returns whether the player has seen the card with this number.</summary>
    protected bool CheckHasSeenAdvice(int limit) => PlayerPrefs.GetInt(SeenNumberKey, -1) == limit;

    void ShowNewBadge(bool isShown) => SetAdvice(isShown);

    /// <summary>Shows the card's "new" badge if a number has changed since the player last saw the card.</summary>
    /// <param name="number">Allowed number of this building or, for a statue, how often its collection was completed.</param>
    /// <param name="isCardVisible">True if the player can see the card now. The number then counts as seen.</param>
    protected void UpdateNewBadge(int number, bool isCardVisible)
    {
        if (canPlace && isCardVisible)
            StoreSeenNumber(number);
        else
            ShowOrHideNewBadge(number);
    }

    /// <summary>Stores that the player has seen this number. The "new" badge stays until the card is updated while the player can't see it.</summary>
    void StoreSeenNumber(int number) => PlayerPrefs.SetInt(SeenNumberKey, number);

    void ShowOrHideNewBadge(int number)
    {
        if (CheckHasSeenAdvice(number))
            ShowNewBadge(false);
        else if (canPlace)
            ShowNewBadge(true);
    }

    public void OnClick() => Send(new TriggerInfoBuilding(GetBuildingType(), Object));
}
