namespace Vantor.UI;

/// <summary>Marks a page that asks for other pages through the queue.</summary>
public class FlagQueuedPageComponent : Component;
