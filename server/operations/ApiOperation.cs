namespace Vantor.Server;

/// <summary>A request handler, with its HTTP method and its path.</summary>
/// <param name="MustSurvivePowerCut">True if a power cut must not undo the operation, because the client deletes its own copy of the data after the
/// response.</param>
public sealed record ApiOperation(HTTPVerb Verb, string Path, Func<Player, ApiRequest, object> Handler, bool MustSurvivePowerCut = false);
