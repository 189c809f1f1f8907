namespace Vantor.Server;

/// <summary>A request handler, with its HTTP method and its path.</summary>
public sealed record ApiOperation(HTTPVerb Verb, string Path, Func<Player, ApiRequest, object> Handler);
