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
        var (modelAndStates, frames) = SplitList(description, '@');
        var (modelName, states) = SplitList(modelAndStates, ':');
        return from stateName in states
               from model in FindModels(modelName, library)
               from state in FindStates(stateName, model, library)
               from frame in frames
               select CreateRequest(model, state, frame, defaultSizePixels);
    }

    /// <param name="frame">The name of a frame, which can be followed by "=" and the size of the picture.</param>
    static ModelPictureRequest CreateRequest(string model, string state, string frame, int defaultSizePixels)
    {
        var nameAndSize = frame.Split('=');
        var size = nameAndSize.Length > 1 ? int.Parse(nameAndSize[1]) : defaultSizePixels;
        return new(model, state, nameAndSize[0], size);
    }

    /// <summary>Splits a text such as "lamp:broken,dirty" into the part before the separator and the list behind it. Without a separator, the list contains one
    /// empty text.</summary>
    static (string Start, string[] List) SplitList(string text, char separator) =>
        text.Split(separator) is [var start, var list] ? (start, list.Split(',')) : (text, [""]);

    static string[] FindModels(string name, ModelLibrary library)
    {
        if (!name.EndsWith('*'))
            return [name];

        var prefix = name[..^1];
        return [.. library.ModelNames.Where(model => model.StartsWith(prefix, StringComparison.Ordinal)).Order()];
    }

    static string[] FindStates(string name, string model, ModelLibrary library)
    {
        if (name != "*")
            return [name];

        return [.. library.GetModel(model).States.Where(static state => !state.StartsWith(RoomStatePrefix, StringComparison.Ordinal))];
    }

    /// <summary>Draws the model's frame, as the game shows it in lists. Draws the whole model instead, if it has no such frame or if a certain look or angle is
    /// wanted.</summary>
    public Picture Draw(ModelLibrary library, ModelLook look, string skin, float? turnDegrees, float? tiltDegrees)
    {
        var model = library.GetModel(Model);
        var frameName = Frame.Length > 0 ? Frame : "icon";
        var frame = model.FindPoint(frameName);
        var isUsualView = look == ModelLook.Normal && turnDegrees is null && tiltDegrees is null;
        if (frame is not null && isUsualView)
            return ModelPictureRenderer.DrawModelSection(model, frame, Size, State, Lighting.Portrait);

        return ModelPictureRenderer.DrawModel(model, Size, look, skin, State, turnDegrees, tiltDegrees);
    }
}
