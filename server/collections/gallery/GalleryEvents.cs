namespace Vantor.Server;

/// <summary>The player has furnished a gallery room, which other players can now see.</summary>
public sealed record GalleryPublished(int RoomNumber, int Items) : Fact;

public sealed record GalleryRoomBought(int RoomNumber) : Fact;

/// <summary>The player has visited another player's gallery.</summary>
public sealed record GalleryVisited(string PlayerId) : Fact;
