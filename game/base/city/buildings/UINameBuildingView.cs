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
        var isAsked = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCameraState() == showInCameraState;
        if (isAsked == isShown)
            return;

        isShown = isAsked;
        if (isAsked && nameTransition is null)
            BuildNameSign();
        nameTransition?.DoTween(isAsked);
    }

    void BuildNameSign()
    {
        var sign = FloatingSignCanvas.AddSign(Object, (buildingView.modelComponent?.height ?? 8) * 0.55f);
        var label = sign.AddRow(row => nameBuilding = row.AddText(SignText, Theme.TextOnGlass with { ReadsTags = !IsVisitedPlayersHouse }),
            padding: new(12, 5), name: "name")
            .PinAt(Anchor.Bottom, size: new(200, 32));
        label.Add<AutoSize>(static fit => fit.FitsWidthToContent = true);
        label.AddBackground(Theme.Pill);
        nameBuilding!.CatchesTouches = false;
        nameTransition = label.AddScaleAndFadeTransition();
    }

    bool IsVisitedPlayersHouse => buildingView.GetBuildingType() == BuildingType.PLAYER_HOUSE && GameData.Player.isVisitingCity;

    /// <summary>The text of the sign. The house of a visited player shows that player's name.</summary>
    string SignText => IsVisitedPlayersHouse ? GameData.Player.cityVisit.username : buildingView.GetNameWithLevel();

    /// <summary>Updates the text, for example after an upgrade.</summary>
    public void ResetName() => nameBuilding?.Content = SignText;
}
