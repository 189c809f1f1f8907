namespace Vantor.Events.Gallery;

public record OnGallerySaved : GameEvent;
