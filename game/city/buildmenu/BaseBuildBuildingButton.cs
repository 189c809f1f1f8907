namespace Vantor;

/// <summary>Card of a building that the player can place several times. The player's level limits the number of such buildings.</summary>
public abstract class BaseBuildBuildingButton : BaseDraggableBuildingButton
{
    const string MAX_LOCALIZATION_LOCATION_KEY = "max";

    public Text txtPrice = null!, txtLimit = null!, txtLockedRequired = null!;

    /// <summary>Requirements that the card currently shows as text, and the language of this text.</summary>
    (RequirementDataWithString[]? Requirements, string Language) shownRequirements;

    const float PortraitSize = 52;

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
        Object.TweenRotationSwing(new(0, 0, 5), 0.6f);
        SetMissionGiverVisible(true);
    }

    /// <summary>Shows or hides the character together with the disc behind it.</summary>
    void SetMissionGiverVisible(bool isVisible) => missionGiver?.Object.Parent!.SetActive(isVisible);

    UICharacter BuildMissionGiver()
    {
        var disc = Object.AddChild("mission giver").PinAt(Anchor.TopLeft, size: new(PortraitSize), offset: new(4, -64));
        disc.AddBackground(Theme.Disc with { BorderWidth = 3, BorderColour = Colour.White, CornerRadius = PortraitSize / 2, ShadowWidth = 6 });

        var portrait = disc.AddCharacter(CharacterType.NONE, size: PortraitSize * 0.84f);
        portrait.onAwake = false;
        portrait.PinAt(Anchor.Centre, size: new(PortraitSize * 0.84f));
        return portrait;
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

    /// <summary>Shows how many buildings of this kind the player has and may have, and why no further one can be placed.</summary>
    protected override void SetCanPlace(bool editNotices)
    {
        var limits = GetLimits();
        var currentLimit = BuildingPathData.FindHighestLimit(limits, GameData.PlayerStatus, GameData.PlayerCity);
        // the player may not own any building of this kind yet, so the card shows the first limit that can be reached
        var shownLimit = currentLimit ?? HelperCity.GetMinLimitBuildingData(limits);
        if (shownLimit is not null)
        {
            var placedCount = GetAmountByTypeBuilding();
            txtLimit.Content = $"{placedCount}/{shownLimit.amount}";
            if (currentLimit is null)
                ShowRequirements(shownLimit.requirementsData);
            else if (placedCount >= currentLimit.amount)
                ShowLimitReached(currentLimit, limits);
            else if (GameData.PlayerStatus.CheckRequirements(GetRequirements(), GameData.PlayerCity))
                UpdateNewBadge(currentLimit.amount, isCardVisible: editNotices);
            else
                ShowRequirements(GetRequirements());
        }

        UpdateLockedStyle();
    }

    /// <summary>Shows what the player needs to place one more building of this kind, or that the highest number is reached.</summary>
    void ShowLimitReached(LimitsBuildingData limit, LimitsBuildingData[] limits)
    {
        var nextLimit = HelperCity.GetNextLimitBuildingData(limit, limits);
        if (nextLimit is not null)
        {
            ShowRequirements(nextLimit.requirementsData);
            return;
        }

        canPlace = false;
        SetPriceVisible(false);
        shownRequirements = default;
        txtLockedRequired.Content = StringTables.Get(TextTables.Common, MAX_LOCALIZATION_LOCATION_KEY);
    }

    /// <summary>Shows requirements that the player must meet before the building can be placed.</summary>
    void ShowRequirements(RequirementDataWithString[] requirements)
    {
        canPlace = false;
        SetPriceVisible(false);

        // builds the text only if it changes, because cards are updated often
        var isTextUpToDate = ReferenceEquals(requirements, shownRequirements.Requirements) && StringTables.Language == shownRequirements.Language;
        if (isTextUpToDate)
            return;

        shownRequirements = (requirements, StringTables.Language);
        txtLockedRequired.Content = string.Join("<br>", requirements.Select(PlayerStatusData.GetRequirementText));
    }
}
