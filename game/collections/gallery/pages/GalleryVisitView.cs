namespace Vantor;

/// <summary>Marks the page on which the player looks at somebody else's gallery.</summary>
public class GalleryVisitView : Component;
