namespace Vantor;

/// <summary>What the game server can be asked for: one of its numbered operations, or one that its feature names by the path alone, such as "lighthouse/light".</summary>
public readonly record struct OperationPath
{
    public EndpointType Type { get; private init; }

    /// <summary>Relative to the server's address, without a slash before it.</summary>
    public string Path { get; private init; }

    public static implicit operator OperationPath(EndpointType type) => new() { Type = type, Path = EndpointPaths.Of(type) ?? "" };

    public static implicit operator OperationPath(string path) => new() { Type = EndpointType.ByPath, Path = path };
}
