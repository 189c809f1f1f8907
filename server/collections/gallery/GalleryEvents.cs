namespace Vantor.Server;

/// <summary>The player has furnished a gallery room, which other players can now see.</summary>
public sealed record GalleryPublishedEvent(int RoomNumber, int Items) : PlayerEvent;

public sealed record GalleryRoomBoughtEvent(int RoomNumber) : PlayerEvent;

/// <summary>The player has visited another player's gallery.</summary>
public sealed record GalleryVisitedEvent(string PlayerId) : PlayerEvent;
