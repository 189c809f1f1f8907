namespace Vantor;

/// <summary>Shows the name and the level of a building in front of it while the player moves the camera.</summary>
public class UINameBuildingView : Component
{
    public BuildingView buildingView = null!;
    public CameraState showInCameraState = CameraState.NULL;

    readonly Listeners listeners = new();
    Text? nameBuilding;
    BaseTransition? nameTransition;
    bool isShown;

    /// <summary>Disables the sign with the building's name if a player can have many buildings of this type, such as houses.</summary>
    protected override void OnStarted() =>
        Enabled = buildingView.GetBuildingType()
            is not (BuildingType.DECORATION or BuildingType.RENT_HOUSE or BuildingType.STATUE_SQUARE or BuildingType.STATUE);

    protected override void OnEnabled()
    {
        // update the name: the building's level or the language may have changed while the city was inactive
        ResetName();
        StringTables.TextsChanged += ResetName;
        listeners.Add<Events.OnUpgradeCompleteBuilding>(upgraded =>
        {
            if (upgraded.buildingSaveData.buildingType == buildingView.GetBuildingType())
                ResetName();
        });
    }

    protected override void OnDisabled()
    {
        StringTables.TextsChanged -= ResetName;
        listeners.RemoveAll();
    }

    protected override void OnStep()
    {
        var mustBeShown = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCameraState() == showInCameraState;
        if (mustBeShown == isShown)
            return;

        isShown = mustBeShown;
        if (isShown && nameTransition is null)
            BuildNameSign();
        nameTransition?.DoTween(isShown);
    }

    void BuildNameSign()
    {
        // in front of the building, a little above the middle of its height
        const float typicalHeight = 8;
        var buildingHeight = buildingView.modelComponent?.height ?? typicalHeight;
        var sign = FloatingSignCanvas.AddSign(Object, heightAboveTarget: buildingHeight * 0.55f);
        var label = sign.AddRow(padding: new(12, 5), name: "name");

        // without tags, no character in a player's name can change the formatting
        nameBuilding = label.AddText(SignText, Theme.TextOnGlass with { ReadsTags = !IsVisitedPlayersHouse });
        nameBuilding.CatchesTouches = false;

        // the label is as wide as its text
        label.PinAt(Anchor.Bottom, size: new(200, 32));
        label.Add<AutoSize>(static fit => fit.FitsWidthToContent = true);
        label.AddBackground(Theme.Pill);
        nameTransition = label.AddScaleAndFadeTransition();
    }

    bool IsVisitedPlayersHouse => buildingView.GetBuildingType() == BuildingType.PLAYER_HOUSE && GameData.Player.isVisitingCity;

    /// <summary>The text of the sign. The house of a visited player shows that player's name.</summary>
    string SignText => IsVisitedPlayersHouse ? GameData.Player.cityVisit.username : buildingView.GetNameWithLevel();

    /// <summary>Updates the text, for example after an upgrade.</summary>
    public void ResetName() => nameBuilding?.Content = SignText;
}
