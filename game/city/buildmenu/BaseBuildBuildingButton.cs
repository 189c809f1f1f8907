namespace Vantor;

/// <summary>Card of a building that the player can place several times. The limit grows with the player's level.</summary>
public abstract class BaseBuildBuildingButton : BaseDraggableBuildingButton
{
    const string MAX_LOCALIZATION_LOCATION_KEY = "max";

    public Text txtPrice = null!, txtLimit = null!, txtLockedRequired = null!;

    /// <summary>Requirements and language of the text that is currently shown.</summary>
    (RequirementDataWithString[]? Requirements, string Language) shownRequirements;

    const float FaceSize = 52;

    UICharacter? missionCharacter;

    /// <summary>Shows the character whose mission asks for this building; NONE hides it.</summary>
    public void ShowMissionCharacter(CharacterType character)
    {
        if (character != CharacterType.NONE)
        {
            missionCharacter ??= BuildMissionCharacter();
            missionCharacter.FillCharacter(character, ExpressionType.NONE).Forget();
            Object.TweenPunch(new(0, 0, 5), 0.6f);
        }
        missionCharacter?.Object.Parent!.SetActive(character != CharacterType.NONE);
    }

    UICharacter BuildMissionCharacter()
    {
        var disc = Object.Child("asker").PinAt(new(0, 1), new(FaceSize), new(4, -64));
        disc.AddBackground(Theme.Disc with { Border = 3, BorderColour = Colour.White, Radius = FaceSize / 2, Shadow = 6 });
        var portrait = disc.Person(CharacterType.NONE, size: FaceSize * 0.84f);
        portrait.onAwake = false;
        portrait.Object.PinAt(new(0.5f), new(FaceSize * 0.84f));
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
        ShowPrice(true);
    }

    protected void ShowPrice(bool isShown)
    {
        txtPrice.Object.SetActive(isShown);
        txtLockedRequired.Object.SetActive(!isShown);
    }

    protected override void SetCanPlace(bool editNotices)
    {
        var limits = GetLimits();
        var current = BuildingPathData.GetLimit(limits, Player.playerStatus, City);
        if ((current ?? HelperCity.GetMinLimitBuildingData(limits)) is { } limit)
        {
            var placed = GetAmountByTypeBuilding();
            txtLimit.Content = $"{placed}/{limit.amount}";
            if (current is null)
                ShowRequirements(limit.requirementsData);
            else if (placed >= limit.amount)
                ShowLimitReached(limit, limits);
            else if (Player.playerStatus.CheckRequirements(GetRequirements(), City))
                UpdateAdvice(limit.amount, editNotices);
            else
                ShowRequirements(GetRequirements());
        }
        ShowLocked();
    }

    void ShowLimitReached(LimitsBuildingData limit, LimitsBuildingData[] limits)
    {
        if (HelperCity.GetNextLimitBuildingData(limit, limits) is { } next)
        {
            ShowRequirements(next.requirementsData);
            return;
        }
        canPlace = false;
        ShowPrice(false);
        shownRequirements = default;
        txtLockedRequired.Content = StringTables.Get(Texts.Base, MAX_LOCALIZATION_LOCATION_KEY);
    }

    void ShowRequirements(RequirementDataWithString[] requirements)
    {
        canPlace = false;
        ShowPrice(false);
        var now = (requirements, StringTables.Language);
        if (now == shownRequirements)
            return;
        shownRequirements = now;
        txtLockedRequired.Content = string.Join("<br>", requirements.Select(PlayerStatusData.GetRequirementText));
    }
}
