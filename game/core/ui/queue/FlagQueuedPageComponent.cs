namespace Vantor.UI;

/// <summary>Marks a page that opens other pages through the page queue instead of directly.</summary>
public class FlagQueuedPageComponent : Component;
