namespace Vantor.Server;

/// <summary>Where a server keeps its things and what it is given from outside.</summary>
public sealed record ServerOptions
{
    /// <summary>Holds the database and the key; only the user can read it.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The data that the game is shipped with.</summary>
    public required string ContentFolder { get; init; }

    /// <summary>A port of this machine; 0 takes a free one.</summary>
    public int Port { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Lets chance fall the same way for each player at every start; without it nobody knows.</summary>
    public int? Seed { get; init; }

    /// <summary>How far players have come who sign in here for the first time.</summary>
    public SampleProgress NewPlayersAre { get; init; }

    /// <summary>How long ago those began who sign in here for the first time.</summary>
    public TimeSpan NewPlayersBeganAgo { get; init; }

    /// <summary>Opens the staff's operations; without it there are none.</summary>
    public string StaffKey { get; init; } = "";
}
