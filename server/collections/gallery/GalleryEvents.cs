namespace Vantor.Server;

/// <summary>Reported when the player has changed the items in a gallery room. Other players can see them from now on.</summary>
public sealed record GalleryRoomChangedEvent(int RoomNumber, int ItemCount) : PlayerEvent;

public sealed record GalleryRoomBoughtEvent(int RoomNumber) : PlayerEvent;

/// <summary>Reported when the player has visited another player's gallery.</summary>
public sealed record GalleryVisitedEvent(string PlayerId) : PlayerEvent;
