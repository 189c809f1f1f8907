using Oskel.Events;

namespace Vantor.Events.Gallery;

public record OnGallerySaved : GameEvent;
