namespace Vantor.Server;

/// <summary>A request handler, with its HTTP method and its path.</summary>
public sealed record Operation(HTTPVerb Verb, string Path, Func<Player, ApiRequest, object> Handler);
