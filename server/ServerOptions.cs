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

    /// <summary>What to tell of a failure: a full disk shows itself in many ways, few of which say so.</summary>
    public string Explain(string failure) => IsDiskFull() ? "The disk is full: free some space, then start again" : failure;

    bool IsDiskFull()
    {
        const int room = 256 * 1024;
        try
        {
            return new DriveInfo(Path.GetFullPath(DataFolder)) is { TotalSize: > 0, AvailableFreeSpace: < room };
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // a place that nobody can measure
            return false;
        }
    }

    /// <summary>How far players have come who sign in here for the first time.</summary>
    public SampleProgress NewPlayersAre { get; init; }

    /// <summary>Opens the staff's operations; without it there are none.</summary>
    public string StaffKey { get; init; } = "";
}
