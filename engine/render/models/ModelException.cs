namespace Engine;

/// <summary>A fault in a model's text; the message tells its author what is wrong.</summary>
public sealed class ModelException(string message) : Exception(message);
