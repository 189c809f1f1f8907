namespace Vantor.UI;

/// <summary>A row that shows one requirement for a building's level. If it requires a level of another building, a button leads to that building.</summary>
public class RequirementBuildingView : Component
{
    const string BUILDING_REQUIREMENT_SUFFIX = "_path", SHORT_LEVEL_KEY = "short_level_requirement";

    /// <summary>
    /// The id of the building whose level is required, such as "pawnshop_path". If this id is empty, <see cref="requirementType"/> says what is required.
    /// </summary>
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

    string GetRequirementTypeString() => requirementTypeString.Length > 0 ? requirementTypeString : requirementType.ToString();

    bool RequiresBuilding => GetRequirementTypeString().Contains(BUILDING_REQUIREMENT_SUFFIX);

    public bool CheckRequirementType(RequirementDataWithString requirement) =>
        requirement.requirementSubType == GetRequirementTypeString() && requirement.GetIntValue() > 0;

    /// <summary>Shows a requirement in this row. Does nothing if the row is for another requirement.</summary>
    /// <param name="onGoToBuilding">Closes the page that contains the row. Called when the player taps the button that leads to the required building.</param>
    /// <param name="goToBuildingDirectly">Whether the button takes the player to the building immediately. If not, the player gets there after leaving the
    /// current building's page.</param>
    public void FillRequirementView(RequirementDataWithString requirement, bool showCurrentAmount,
        Action? onGoToBuilding = null, bool canShowGoButton = true, bool goToBuildingDirectly = false)
    {
        if (!CheckRequirementType(requirement))
            return;

        requirementData = requirement;
        this.onGoToBuilding = onGoToBuilding;
        this.goToBuildingDirectly = goToBuildingDirectly;
        ShowRequirementView(true);
        if (RequiresBuilding)
            LoadIcon(requirementTypeString).Forget();
        goButton?.Object.SetActive(RequiresBuilding && canShowGoButton && BuildingDetailRowFactory.CanLeavePage);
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
        ? GameData.PlayerCity.GetAmountRequirement(requirement.requirementType, requirement.requirementSubType!)
        : GameData.PlayerStatus.GetAmountRequirement(requirement.GetRequirementSubType());

    void SetRequirementText(int value, long? amount)
    {
        requirementText.Content = amount is null ? HelperConvertAndFormat.FormatNumber(value)
            : RequiresBuilding || requirementType == RequirementsType.LEVEL
            ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, SHORT_LEVEL_KEY), value)
            : $"{HelperConvertAndFormat.FormatNumber(amount.Value, abbreviate: false)}/{HelperConvertAndFormat.FormatNumber(value)}";
        hasRequirementImageIcon.Picture = amount >= value ? hasCurrencyIcon : notHasCurrencyIcon;
        requirementText.Style = requirementText.Style with { Colour = amount is null || amount >= value ? hasRequirementColor : notHasRequirementColor };
    }

    public void OnClickGoRequirement()
    {
        if (requirementData is not { requirementType: EnumType.BUILDING_MAJOR_LEVEL, requirementSubType: { } path })
            return;

        if (GameData.City.SelectedBuilding is not null || goToBuildingDirectly)
            BuildingDetailRowFactory.ClosePopupAndRun(() => HelperCity.GoToBuildingByPath(path));
        else
            GameData.City.SetActionBeforeCloseBuildingMenu(new(ActionBeforeCloseBuildingMenuType.SEND_TO_BUILDING, path));
        onGoToBuilding?.Invoke();
    }

    public void ShowRequirementView(bool show) => Object.SetActive(show);

    protected override void OnDisabled() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
