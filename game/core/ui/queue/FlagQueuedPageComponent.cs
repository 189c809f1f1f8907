namespace Vantor.UI;

/// <summary>Marks a page whose own calls of <see cref="UIBasePage.GoToPage"/> go through the page queue.</summary>
public class FlagQueuedPageComponent : Component;
