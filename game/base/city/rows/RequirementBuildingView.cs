namespace Vantor.UI;

/// <summary>One thing that a building's level asks for, and the way to the building that has to rise first.</summary>
public class RequirementBuildingView : Component
{
    const string BUILDING_REQUIREMENT_SUFFIX = "_path", SHORT_LEVEL_KEY = "short_level_requirement";

    /// <summary>What the row shows and nothing else: the id of a building path, or empty for <see cref="requirementType"/>.</summary>
    public string requirementTypeString = "";
    public RequirementsType requirementType;
    public Text requirementText = null!;
    public Image hasRequirementImageIcon = null!, requirementImage = null!;
    public Colour hasRequirementColor, notHasRequirementColor;
    public Picture? hasCurrencyIcon, notHasCurrencyIcon;
    public Button? goButton;

    Action? onGoToBuilding;
    AddressableAsset<Picture>? loadedIcon;
    bool goToBuildingDirectly;
    RequirementDataWithString? requirementData;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    string GetRequirementTypeString() => requirementTypeString.Length > 0 ? requirementTypeString : requirementType.ToString();

    bool IsBuilding => GetRequirementTypeString().Contains(BUILDING_REQUIREMENT_SUFFIX);

    public bool CheckRequirementType(RequirementDataWithString requirement) =>
        requirement.requirementSubType == GetRequirementTypeString() && requirement.GetIntValue() > 0;

    /// <summary>Shows a requirement of the row's own kind; any other leaves it as it is.</summary>
    /// <param name="onGoToBuilding">Closes the screen around the row when the player leaves for a building.</param>
    /// <param name="goToBuildingDirectly">Leaves at once, not when the building's page closes.</param>
    public void FillRequirementView(RequirementDataWithString requirement, bool showCurrentAmount, Action? onGoToBuilding = null, bool canShowGoButton = true, bool goToBuildingDirectly = false)
    {
        if (!CheckRequirementType(requirement))
            return;
        (requirementData, this.onGoToBuilding, this.goToBuildingDirectly) = (requirement, onGoToBuilding, goToBuildingDirectly);
        ShowRequirementView(true);
        if (IsBuilding)
            LoadIcon(requirementTypeString).Forget();
        goButton?.Object.SetActive(IsBuilding && canShowGoButton && BuildingRows.CanLeave);
        SetRequirementText(requirement.GetIntValue(), showCurrentAmount ? GetCurrentValue(requirement) : null);
        hasRequirementImageIcon.Object.SetActive(showCurrentAmount);
    }

    async Task LoadIcon(string path)
    {
        var icon = await HelperCity.LoadIcon(HelperCity.GetAddressableIdByPath(path), requirementImage, loadedIcon);
        if (IsActiveAndEnabled)
            loadedIcon = icon;
        else
            icon.Dispose();
    }

    long? GetCurrentValue(RequirementDataWithString requirement) => requirement.requirementType == EnumType.BUILDING_MAJOR_LEVEL
        ? Player.currentCity.GetAmountRequirement(requirement.requirementType, requirement.requirementSubType!)
        : Player.playerStatus.GetAmountRequirement(requirement.GetRequirementSubType());

    void SetRequirementText(int value, long? amount)
    {
        requirementText.Content = amount is null ? HelperConvertAndFormat.FormatNumber(value)
            : IsBuilding || requirementType == RequirementsType.LEVEL ? TextFormat.Fill(StringTables.Get(Texts.Base, SHORT_LEVEL_KEY), value)
            : $"{HelperConvertAndFormat.FormatNumber(amount.Value, abbreviate: false)}/{HelperConvertAndFormat.FormatNumber(value)}";
        hasRequirementImageIcon.Picture = amount >= value ? hasCurrencyIcon : notHasCurrencyIcon;
        requirementText.Style = requirementText.Style with { Colour = amount is null || amount >= value ? hasRequirementColor : notHasRequirementColor };
    }

    public void OnClickGoRequirement()
    {
        if (requirementData is not { requirementType: EnumType.BUILDING_MAJOR_LEVEL, requirementSubType: { } path })
            return;
        if (City.SelectedBuilding is not null || goToBuildingDirectly)
            BuildingRows.Leave(() => HelperCity.GoToBuildingByPath(path));
        else
            City.SetActionBeforeCloseBuildingMenu(new(ActionBeforeCloseBuildingMenuType.SEND_TO_BUILDING, path));
        onGoToBuilding?.Invoke();
    }

    public void ShowRequirementView(bool show) => Object.SetActive(show);

    protected override void OnDisabled() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
