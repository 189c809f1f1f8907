namespace Vantor.Events;

/// <summary>Sent when the items of a gallery room have been saved. Other players can now see them.</summary>
public record OnGallerySaved : GameEvent;

public record OnGalleryFinished(GallerySessionData gallerySessionData) : GameEvent;

/// <summary>Places an item in the gallery room that is being edited.</summary>
public record TriggerAddGalleryItem(RuntimeItemData runtimeItemData) : GameEvent;
