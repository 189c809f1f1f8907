namespace Vantor.Events;

/// <summary>A room was furnished, and everybody can see it.</summary>
public record OnGallerySaved : GameEvent;

public record OnGalleryFinished(GallerySessionData gallerySessionData) : GameEvent;

/// <summary>Places an item in the gallery room that is being edited.</summary>
public record TriggerAddGalleryItem(RuntimeItemData runtimeItemData) : GameEvent;
