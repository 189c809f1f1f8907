namespace Vantor;

/// <summary>Marks the page that shows another player's gallery.</summary>
public class GalleryVisitView : Component;
