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

    /// <summary>Whether the button takes the player out of another building at once. If not, the player goes after leaving that building.</summary>
    bool goToBuildingDirectly;
    RequirementDataWithString? requirementData;

    /// <summary>Returns the name that this row's requirement has in the settings.</summary>
    string GetRequirementTypeString() => requirementTypeString.Length > 0 ? requirementTypeString : requirementType.ToString();

    bool RequiresBuilding => GetRequirementTypeString().Contains(BUILDING_REQUIREMENT_SUFFIX);

    /// <summary>Returns whether this row can show the requirement.</summary>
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

    /// <summary>Shows the icon of the required building.</summary>
    async Task LoadIcon(string buildingPath)
    {
        var iconAddress = HelperCity.GetAddressableIdByPath(buildingPath);
        var icon = await HelperCity.LoadIcon(iconAddress, requirementImage, previous: loadedIcon);

        // the row may have been hidden while the icon was loading
        if (IsActiveAndEnabled)
            loadedIcon = icon;
        else
            icon.Dispose();
    }

    /// <summary>Returns the level or amount that the player has already reached.</summary>
    static long? GetCurrentValue(RequirementDataWithString requirement) => requirement.requirementType == EnumType.BUILDING_MAJOR_LEVEL
        ? GameData.PlayerCity.GetAmountRequirement(requirement.requirementType, requirement.requirementSubType!)
        : GameData.PlayerStatus.GetAmountRequirement(requirement.GetRequirementSubType());

    /// <summary>Shows the requirement, and whether the player meets it.</summary>
    /// <param name="currentValue">What the player has already reached. Null only shows what is required.</param>
    void SetRequirementText(int requiredValue, long? currentValue)
    {
        requirementText.Content = GetText(requiredValue, currentValue);
        hasRequirementImageIcon.Picture = currentValue >= requiredValue ? hasCurrencyIcon : notHasCurrencyIcon;

        var isMissing = currentValue < requiredValue;
        requirementText.Style = requirementText.Style with { Colour = isMissing ? notHasRequirementColor : hasRequirementColor };
    }

    /// <summary>
    /// Returns a level such as "Lv. 5", or how much the player has and how much is required, such as "300/500". If the row doesn't show what the player has,
    /// <paramref name="currentValue"/> is null, and the text is only the required number.
    /// </summary>
    string GetText(int requiredValue, long? currentValue)
    {
        var requiredNumber = HelperConvertAndFormat.FormatNumber(requiredValue);
        if (currentValue is null)
            return requiredNumber;

        var requiresLevel = RequiresBuilding || requirementType == RequirementsType.LEVEL;
        if (requiresLevel)
            return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, SHORT_LEVEL_KEY), requiredValue);

        var currentNumber = HelperConvertAndFormat.FormatNumber(currentValue.Value, abbreviate: false);
        return $"{currentNumber}/{requiredNumber}";
    }

    /// <summary>Takes the player to the required building, either immediately or after the player has left the current building.</summary>
    public void OnClickGoRequirement()
    {
        if (requirementData is not { requirementType: EnumType.BUILDING_MAJOR_LEVEL, requirementSubType: { } requiredBuilding })
            return;

        // a building is only selected while the player sees the city
        var isInCity = GameData.City.SelectedBuilding is not null;
        if (isInCity || goToBuildingDirectly)
            BuildingDetailRowFactory.ClosePopupAndRun(() => HelperCity.GoToBuildingByPath(requiredBuilding));
        else
            GoAfterLeavingBuilding(requiredBuilding);

        // closes the page that contains this row
        onGoToBuilding?.Invoke();
    }

    static void GoAfterLeavingBuilding(string requiredBuilding) =>
        GameData.City.SetActionBeforeCloseBuildingMenu(new(ActionBeforeCloseBuildingMenuType.SEND_TO_BUILDING, requiredBuilding));

    public void ShowRequirementView(bool show) => Object.SetActive(show);

    protected override void OnDisabled() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
