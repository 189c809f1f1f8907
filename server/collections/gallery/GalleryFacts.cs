namespace Vantor.Server;

/// <summary>A room was furnished and shown to everybody.</summary>
public sealed record GalleryPublished(int RoomNumber, int Items) : Fact;

public sealed record GalleryRoomBought(int RoomNumber) : Fact;

/// <summary>The player looked at somebody else's gallery.</summary>
public sealed record GalleryVisited(string PlayerId) : Fact;
