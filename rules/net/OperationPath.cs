namespace Vantor;

/// <summary>Identifies an operation of the game server:
/// either by a value of <see cref="EndpointType" />, or only by its path, such as "lighthouse/light".</summary>
public readonly record struct OperationPath
{
    public EndpointType Type { get; private init; }

    /// <summary>The path of the operation, without the server's address and without a slash at the beginning.</summary>
    public string UrlPath { get; private init; }

    public static implicit operator OperationPath(EndpointType type) => new() { Type = type, UrlPath = EndpointPaths.GetPath(type) ?? "" };

    public static implicit operator OperationPath(string path) => new() { Type = EndpointType.ByPath, UrlPath = path };
}
