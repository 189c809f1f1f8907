namespace Engine;

/// <summary>Calculates where a line of a model file puts its shape. The result is one matrix for each copy of the shape.</summary>
static class ShapePlacementCalculator
{
    // how many numbers each of the options that place a shape can have
    static readonly Dictionary<string, int[]> allowedNumberCounts = new()
    {
        ["at"] = [3],
        ["x"] = [1],
        ["y"] = [1],
        ["z"] = [1],
        ["turn"] = [1, 3],
        ["scale"] = [1, 3],
        ["row"] = [2, 4],
        ["steps"] = [2, 4],
        ["around"] = [1, 2],
    };

    /// <summary>Returns the matrices from the shape's own coordinates to those of the lines around it.</summary>
    public static List<Matrix4x4> GetMatrixOfEachShapeCopy(ModelFileLine shapeLine)
    {
        // first the shape itself is scaled and turned, then its copies are arranged, and then all copies are moved to the position
        var shapeMatrix = Matrix4x4.Identity;
        List<Matrix4x4> copyMatrices = [Matrix4x4.Identity];
        var position = Vector3.Zero;

        foreach (var option in shapeLine.Options)
        {
            ThrowUnlessComplete(option, shapeLine);
            var numbers = option.Numbers;
            switch (option.Name)
            {
                case "at":
                    position += new Vector3(numbers);
                    break;
                case "x":
                    position.X += numbers[0];
                    break;
                case "y":
                    position.Y += numbers[0];
                    break;
                case "z":
                    position.Z += numbers[0];
                    break;
                case "turn":
                    // a single number turns the shape about the vertical axis
                    var degrees = numbers.Length == 1 ? new Vector3(0, numbers[0], 0) : new Vector3(numbers);
                    shapeMatrix *= Matrix4x4.CreateFromQuaternion(Maths.AnglesToRotation(degrees));
                    break;
                case "scale":
                    var scale = numbers.Length == 1 ? new Vector3(numbers[0]) : new Vector3(numbers);
                    shapeMatrix *= Matrix4x4.CreateScale(scale);
                    break;
                case "lying":
                    // the front of the shape now faces upwards
                    shapeMatrix *= Matrix4x4.CreateRotationX(-MathF.PI / 2);
                    break;
                case "along":
                    shapeMatrix *= GetRotationFromHeightTo(axis: option.Word, shapeLine);
                    break;
                case "row":
                    // the middle of the row is at the position
                    var stepsToMiddle = (numbers[0] - 1) / 2;
                    copyMatrices = RepeatInRow(copyMatrices, numbers, firstStep: -stepsToMiddle);
                    break;
                case "steps":
                    copyMatrices = RepeatInRow(copyMatrices, numbers, firstStep: 0);
                    break;
                case "around":
                    copyMatrices = RepeatInCircle(copyMatrices, count: numbers[0], radius: numbers.Length == 2 ? numbers[1] : 0);
                    break;
            }
        }

        var matrices = copyMatrices.ConvertAll(copyMatrix => shapeMatrix * copyMatrix * Matrix4x4.CreateTranslation(position));
        foreach (var axis in shapeLine.FindOptionText("mirror") ?? "")
            AddMirroredCopies(matrices, axis);
        return matrices;
    }

    static void ThrowUnlessComplete(ModelOption option, ModelFileLine shapeLine)
    {
        var isComplete = option.Name == "mirror" ? option.Word is "x" or "z" or "xz" : HasAllowedNumberCount(option);
        if (!isComplete)
            throw shapeLine.CreateException($"\"{option.Name}\" has {option.Numbers.Length} numbers, which it can't use");
    }

    /// <summary>Returns false if an option that places the shape has too few or too many numbers. Other options aren't checked here.</summary>
    static bool HasAllowedNumberCount(ModelOption option)
    {
        if (!allowedNumberCounts.TryGetValue(option.Name, out var allowedCounts))
            return true;
        return allowedCounts.Contains(option.Numbers.Length);
    }

    /// <summary>Returns the rotation that lays the height of a shape along the axis "x" or "z".</summary>
    static Matrix4x4 GetRotationFromHeightTo(string axis, ModelFileLine shapeLine) => axis switch
    {
        "x" => Matrix4x4.CreateRotationZ(-MathF.PI / 2),
        "z" => Matrix4x4.CreateRotationX(MathF.PI / 2),
        _ => throw shapeLine.CreateException("write along x or along z"),
    };

    /// <summary>Repeats all copies in a row.</summary>
    /// <param name="numbers">The number of repetitions, and the step from one to the next: either along x, or on all three axes.</param>
    /// <param name="firstStep">The place of the first repetition, as a multiple of the step.</param>
    static List<Matrix4x4> RepeatInRow(List<Matrix4x4> copyMatrices, float[] numbers, float firstStep)
    {
        var count = (int)numbers[0];
        var step = numbers.Length == 2 ? new Vector3(numbers[1], 0, 0) : new Vector3(numbers.AsSpan(1));
        var repeatedMatrices = new List<Matrix4x4>();
        foreach (var copyMatrix in copyMatrices)
            for (var index = 0; index < count; index++)
                repeatedMatrices.Add(copyMatrix * Matrix4x4.CreateTranslation(step * (firstStep + index)));
        return repeatedMatrices;
    }

    /// <summary>Repeats all copies in a circle about the vertical axis. They face outwards.</summary>
    static List<Matrix4x4> RepeatInCircle(List<Matrix4x4> copyMatrices, float count, float radius)
    {
        var repeatedMatrices = new List<Matrix4x4>();
        foreach (var copyMatrix in copyMatrices)
            for (var index = 0; index < (int)count; index++)
            {
                var angle = MathF.Tau * index / count;
                repeatedMatrices.Add(copyMatrix * Matrix4x4.CreateTranslation(0, 0, radius) * Matrix4x4.CreateRotationY(angle));
            }

        return repeatedMatrices;
    }

    /// <summary>Adds a copy of each shape on the other side of the model.</summary>
    /// <param name="axis">'x' to mirror left and right, 'z' to mirror front and back.</param>
    static void AddMirroredCopies(List<Matrix4x4> matrices, char axis)
    {
        var mirror = axis == 'x' ? Matrix4x4.CreateScale(-1, 1, 1) : Matrix4x4.CreateScale(1, 1, -1);
        matrices.AddRange(matrices.ConvertAll(matrix => matrix * mirror));
    }
}
