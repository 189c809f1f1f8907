/// <summary>A picture that is to be drawn. It is written as MODEL[:STATE][@FRAME[=SIZE]] and saved as MODEL-STATE-FRAME.webp.</summary>
sealed record ModelPictureRequest(string Model, string State, string Frame, int Size)
{
    /// <summary>The prefix of states that are only shown in the game's 3D rooms. If a request asks for all states of a model, these states are left
    /// out.</summary>
    const string RoomStatePrefix = "act_";

    public string PictureFileName => string.Join('-', new[] { Model, State, Frame }.Where(static part => part.Length > 0));

    /// <summary>Parses a description of one or more pictures. For example, "lamp:broken@icon=640" is the frame "icon" of the model "lamp" in the state
    /// "broken", with a height of 640 pixels. "lamp*" stands for all models whose names begin with "lamp", and "lamp:*" for all states of the lamp.</summary>
    public static IEnumerable<ModelPictureRequest> Parse(string description, ModelLibrary library, int defaultSizePixels)
    {
        var (rest, frames) = description.Split('@') is [var before, var behind] ? (before, behind.Split(',')) : (description, [""]);
        var (name, states) = rest.Split(':') is [var first, var second] ? (first, second.Split(',')) : (rest, [""]);
        string[] models = name.EndsWith('*') ? [.. library.ModelNames.Where(one => one.StartsWith(name[..^1], StringComparison.Ordinal)).Order()] : [name];
        return from state in states
               from model in models
               from one in state == "*"
                   ? library.GetModel(model).States.Where(static one => !one.StartsWith(RoomStatePrefix, StringComparison.Ordinal))
                   : [state]
               from frame in frames
               let parts = frame.Split('=')
               select new ModelPictureRequest(model, one, parts[0], parts.Length > 1 ? int.Parse(parts[1]) : defaultSizePixels);
    }

    public Picture Draw(ModelLibrary library, ModelLook look, string skin, float? turnDegrees, float? tiltDegrees)
    {
        var model = library.GetModel(Model);
        var isUsual = look == ModelLook.Normal && turnDegrees is null && tiltDegrees is null;
        return model.FindPoint(Frame.Length > 0 ? Frame : "icon") is { } frame && isUsual
            ? ModelPictureRenderer.DrawModelSection(model, frame, Size, State, Lighting.Portrait)
            : ModelPictureRenderer.DrawModel(model, Size, look, skin, State, turnDegrees, tiltDegrees);
    }
}
