namespace Vantor.UI;

/// <summary>Stands on an ad button and says why its ad can't be watched.</summary>
public class NoAdsAvailableTagComponent : Component;
