namespace Vantor.Server;

/// <summary>One operation: a function of player, request and time that returns the answer.</summary>
public sealed record Operation(HTTPVerb Verb, string Path, Func<Player, Call, object> Answer);
