namespace Vantor.Events;

public record OnCompleteRepairStatue(StatueBuildingSaveData statueSaveData) : GameEvent;

public record OnSquareStatueCollect(double secondsToCollect) : GameEvent;

/// <param name="added">Whether the statue was placed. False if it was removed.</param>
public record OnSquareStatuePlacedOrRemoved(
    SquareStatueSaveData squareStatueSaveData, BuildingSaveData statueSquareBuilding, bool added, bool hadOtherStatue) : GameEvent;

public record OnUpgradeSquareStatueBuilding(BuildingSaveData buildingSaveData, int totalSecondsToBuild) : GameEvent;

public record TriggerUpgradeSquareStatue : GameEvent;

/// <summary>Opens the popup about the selected statue of a collection.</summary>
public record TriggerOpenMainStatuePopup : GameEvent;

public record OnSkinBought(SettingsSkinData settingsSkinData) : GameEvent;
