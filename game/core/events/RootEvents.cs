namespace Vantor;

/// <summary>The loading overlays that are up now, in the order in which they came.</summary>
public record OnLoadingUI(List<UILoadingScreen.LoadingScreenType> showingLoadingScreens) : GameEvent;

public record TriggerOpenLoadTestTool : GameEvent;

public record OnCollectMissionToast : GameEvent;

public record OnCollectAllDismantleMaterials(int slotNumber) : GameEvent;

public record OnTradeStateChange(bool rewardAvailable) : GameEvent;
