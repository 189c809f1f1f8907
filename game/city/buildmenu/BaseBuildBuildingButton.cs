namespace Vantor;

/// <summary>Card of a building that the player can place several times. The player's level limits the number of such buildings.</summary>
public abstract class BaseBuildBuildingButton : BaseDraggableBuildingButton
{
    const string MAX_LOCALIZATION_LOCATION_KEY = "max";

    public Text txtPrice = null!, txtLimit = null!, txtLockedRequired = null!;

    /// <summary>Requirements that the card currently shows as text, and the language of this text.</summary>
    (RequirementDataWithString[]? Requirements, string Language) shownRequirements;

    /// <summary>Size of the disc with the character whose mission asks for this building, and of the character's face on it.</summary>
    const float MissionGiverSize = 52, FaceSize = MissionGiverSize * 0.84f;

    UICharacter? missionGiver;

    /// <summary>Shows the character whose mission asks for this building. NONE hides the character.</summary>
    public void ShowMissionGiver(CharacterType character)
    {
        if (character == CharacterType.NONE)
        {
            SetMissionGiverVisible(false);
            return;
        }

        missionGiver ??= BuildMissionGiver();
        missionGiver.FillCharacter(character, ExpressionType.NONE).Forget();
        Object.TweenRotationSwing(firstSwingDegrees: new(0, 0, 5), seconds: 0.6f);
        SetMissionGiverVisible(true);
    }

    /// <summary>Shows or hides the character together with the disc behind it.</summary>
    void SetMissionGiverVisible(bool isVisible) => missionGiver?.Object.Parent!.SetActive(isVisible);

    /// <summary>Builds a disc for the face of a character. The caller chooses the character.</summary>
    UICharacter BuildMissionGiver()
    {
        // the disc covers the lower left corner of the building's picture
        var disc = Object.AddChild("mission giver").PinAt(Anchor.TopLeft, size: new(MissionGiverSize), offset: new(4, -64));
        disc.AddBackground(Theme.Disc with { BorderWidth = 3, BorderColour = Colour.White, CornerRadius = MissionGiverSize / 2, ShadowWidth = 6 });

        var face = disc.AddCharacter(CharacterType.NONE, size: FaceSize);
        face.PinAt(Anchor.Centre, size: new(FaceSize));

        // shows nothing until a character has been chosen
        face.onAwake = false;
        return face;
    }

    public abstract RequirementDataWithString[] GetRequirements();

    public abstract int GetBuildSecondsToBuild();

    public abstract int GetNetworth();

    public abstract CostData[] GetInitialCosts();

    public abstract CostData[] GetFinalCosts();

    public abstract LimitsBuildingData[] GetLimits();

    protected override void ResetCanPlace()
    {
        base.ResetCanPlace();
        SetPriceVisible(true);
    }

    /// <summary>Shows either the price or the reason why the building can't be placed.</summary>
    protected void SetPriceVisible(bool isShown)
    {
        txtPrice.Object.SetActive(isShown);
        txtLockedRequired.Object.SetActive(!isShown);
    }

    /// <summary>Shows how many buildings of this kind the player has and may have. Locks the card if the player can't place a further one.</summary>
    protected override void SetCanPlace(bool isCardVisible)
    {
        var limits = GetLimits();
        var currentLimit = BuildingPathData.FindHighestLimit(limits, GameData.PlayerStatus, GameData.PlayerCity);
        if (currentLimit is not null)
            ShowCurrentLimit(currentLimit, limits, isCardVisible);
        else
            LockUntilFirstIsAllowed(limits);
        UpdateLockedStyle();
    }

    /// <summary>Locks the card if the player has as many buildings of this kind as allowed, or doesn't meet the building's own requirements.</summary>
    void ShowCurrentLimit(LimitsBuildingData currentLimit, LimitsBuildingData[] limits, bool isCardVisible)
    {
        var placedCount = GetAmountByTypeBuilding();
        txtLimit.Content = $"{placedCount}/{currentLimit.amount}";
        if (placedCount >= currentLimit.amount)
            LockUntilNextLimit(currentLimit, limits);
        else if (!GameData.PlayerStatus.CheckRequirements(GetRequirements(), GameData.PlayerCity))
            LockUntilMet(GetRequirements());
        else
            UpdateNewBadge(currentLimit.amount, isCardVisible);
    }

    /// <summary>Locks the card, because the player may not have any building of this kind yet.</summary>
    void LockUntilFirstIsAllowed(LimitsBuildingData[] limits)
    {
        var firstLimit = HelperCity.GetMinLimitBuildingData(limits);
        if (firstLimit is null)
            return;

        txtLimit.Content = $"{GetAmountByTypeBuilding()}/{firstLimit.amount}";
        LockUntilMet(firstLimit.requirementsData);
    }

    /// <summary>
    /// Locks the card, because the player has as many buildings of this kind as the current limit allows. Shows what the next limit requires.
    /// </summary>
    void LockUntilNextLimit(LimitsBuildingData currentLimit, LimitsBuildingData[] limits)
    {
        var nextLimit = HelperCity.GetNextLimitBuildingData(currentLimit, limits);
        if (nextLimit is not null)
            LockUntilMet(nextLimit.requirementsData);
        else
            LockAtMaximum();
    }

    /// <summary>Locks the card, and says that the player has reached the maximum.</summary>
    void LockAtMaximum()
    {
        canPlace = false;
        SetPriceVisible(false);
        txtLockedRequired.Content = StringTables.Get(TextTables.Common, MAX_LOCALIZATION_LOCATION_KEY);

        // this text replaces the one with the requirements
        shownRequirements = default;
    }

    /// <summary>Locks the card, and shows the requirements that the player must meet before the building can be placed.</summary>
    void LockUntilMet(RequirementDataWithString[] requirements)
    {
        canPlace = false;
        SetPriceVisible(false);

        // builds the text only if it changes, because cards are updated often
        var areSameRequirements = ReferenceEquals(requirements, shownRequirements.Requirements);
        var isSameLanguage = StringTables.Language == shownRequirements.Language;
        if (areSameRequirements && isSameLanguage)
            return;

        shownRequirements = (requirements, StringTables.Language);
        txtLockedRequired.Content = string.Join("<br>", requirements.Select(PlayerStatusData.GetRequirementText));
    }
}
