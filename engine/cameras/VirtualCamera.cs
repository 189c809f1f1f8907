namespace Engine;

/// <summary>One view of the world that the picture can blend to.</summary>
public class VirtualCamera : Component;
