namespace Engine;

/// <summary>An error in a model file. The message tells the author of the model what is wrong.</summary>
public sealed class ModelException(string message) : Exception(message);
