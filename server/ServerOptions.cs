namespace Vantor.Server;

/// <summary>The options with which a <see cref="GameServer"/> is started.</summary>
public sealed record ServerOptions
{
    /// <summary>The folder for the database and the secret key. On Linux and macOS, it is created with access for the current user only.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The folder with the settings and other data that ship with the game.</summary>
    public required string ContentFolder { get; init; }

    /// <summary>True to start with an empty database if the old one and its backup are damaged. The damaged files are kept.</summary>
    public bool ReplacesDamagedDatabase { get; init; }

    /// <summary>The TCP port on this machine; 0 picks a free one.</summary>
    public int Port { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The seed for the players' random numbers, to make tests repeatable. Null gives different numbers at every start.</summary>
    public int? RandomSeed { get; init; }

    /// <summary>The progress that new players start with.</summary>
    public SamplePlayerProgress NewPlayerProgress { get; init; }

    /// <summary>By how much the accounts of new players are dated back, to test what happens after some time of playing.</summary>
    public TimeSpan NewPlayerAge { get; init; }

    /// <summary>True when new players get the tutorial.</summary>
    public bool NewPlayersGetTutorial { get; init; }

    /// <summary>The key that staff requests must carry. If it is empty, the server has no staff operations.</summary>
    public string StaffKey { get; init; } = "";
}
