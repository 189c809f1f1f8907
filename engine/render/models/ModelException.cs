namespace Engine;

/// <summary>A fault in the text of a model. The message tells the model's author what is wrong.</summary>
public sealed class ModelException(string message) : Exception(message);
