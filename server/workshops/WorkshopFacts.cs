namespace Vantor.Server;

public sealed record ItemCleaned(RuntimeItemData Item) : Fact;

/// <summary>An appraised item was taken home.</summary>
public sealed record ItemAppraised(RuntimeItemData Item) : Fact;

public sealed record RepairStarted(RuntimeItemData Item) : Fact;

/// <summary>A frame has all its parts, and work on it has begun.</summary>
public sealed record AssemblyStarted(FrameType Kind) : Fact;

/// <summary>A vehicle was built and taken home.</summary>
public sealed record VehicleBuilt(RuntimeItemData Item) : Fact;

/// <summary>A repair has succeeded, and its item was taken home.</summary>
public sealed record ItemRepaired(RuntimeItemData Item) : Fact;

/// <summary>An item or a frame went to the scrapyard for good.</summary>
public sealed record ItemDismantled(RuntimeItemData Item) : Fact;

public sealed record MaterialsDismantled(CurrencyType Material, int Amount) : Fact;
