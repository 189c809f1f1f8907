namespace Vantor;

/// <summary>Sent when a loading overlay appears or disappears. Contains all visible overlays, the oldest first.</summary>
public record OnLoadingUI(List<UILoadingScreen.LoadingScreenType> showingLoadingScreens) : GameEvent;

public record TriggerOpenLoadTestTool : GameEvent;

public record OnCollectMissionToast : GameEvent;

public record OnCollectAllDismantleMaterials(int slotNumber) : GameEvent;

public record OnTradeStateChange(bool rewardAvailable) : GameEvent;
