namespace Engine;

/// <summary>Calculates where a line of a model file puts its shape. The result is one matrix for each copy of the shape.</summary>
static class ShapePlacementCalculator
{
    public static List<Matrix4x4> GetMatrixOfEachShapeCopy(ModelFileLine shapeLine)
    {
        var shape = Matrix4x4.Identity;
        var at = Vector3.Zero;
        List<Matrix4x4> copies = [Matrix4x4.Identity];
        foreach (var option in shapeLine.Options)
        {
            var numbers = option.Numbers;
            switch (option.Name)
            {
                case "at" when numbers.Length == 3:
                    at += new Vector3(numbers);
                    break;
                case "x" or "y" or "z" when numbers.Length == 1:
                    at[option.Name[0] - 'x'] += numbers[0];
                    break;
                case "turn" when numbers.Length is 1 or 3:
                    shape *= Matrix4x4.CreateFromQuaternion(Maths.AnglesToRotation(numbers.Length == 1 ? new Vector3(0, numbers[0], 0) : new Vector3(numbers)));
                    break;
                case "scale" when numbers.Length is 1 or 3:
                    shape *= Matrix4x4.CreateScale(numbers.Length == 1 ? new Vector3(numbers[0]) : new Vector3(numbers));
                    break;
                case "lying":
                    shape *= Matrix4x4.CreateRotationX(-MathF.PI / 2);
                    break;
                case "along":
                    shape *= option.Word switch
                    {
                        "x" => Matrix4x4.CreateRotationZ(-MathF.PI / 2),
                        "z" => Matrix4x4.CreateRotationX(MathF.PI / 2),
                        _ => throw shapeLine.CreateException("write along x or along z"),
                    };
                    break;
                case "row" when numbers.Length is 2 or 4:
                    copies = Repeat(copies, numbers, -(numbers[0] - 1) / 2);
                    break;
                case "steps" when numbers.Length is 2 or 4:
                    copies = Repeat(copies, numbers, 0);
                    break;
                case "around" when numbers.Length is 1 or 2:
                    var radius = numbers.Length == 2 ? numbers[1] : 0;
                    copies = [.. copies.SelectMany(copy => Enumerable.Range(0, (int)numbers[0]).Select(index =>
                        copy * Matrix4x4.CreateTranslation(0, 0, radius) * Matrix4x4.CreateRotationY(MathF.Tau * index / numbers[0])))];
                    break;
                case "mirror" when option.Word is "x" or "z" or "xz":
                    break;
                case "at" or "x" or "y" or "z" or "turn" or "scale" or "row" or "steps" or "around" or "mirror":
                    throw shapeLine.CreateException($"\"{option.Name}\" has {numbers.Length} numbers, which it can't use");
            }
        }

        var places = copies.ConvertAll(copy => shape * copy * Matrix4x4.CreateTranslation(at));
        foreach (var axis in shapeLine.FindOptionText("mirror") ?? "")
            places.AddRange(places.ConvertAll(place => place * Matrix4x4.CreateScale(axis == 'x' ? -1 : 1, 1, axis == 'z' ? -1 : 1)));
        return places;
    }

    static List<Matrix4x4> Repeat(List<Matrix4x4> copies, float[] numbers, float first)
    {
        var step = numbers.Length == 2 ? new Vector3(numbers[1], 0, 0) : new Vector3(numbers.AsSpan(1));
        return [.. copies.SelectMany(copy => Enumerable.Range(0, (int)numbers[0]).Select(index => copy * Matrix4x4.CreateTranslation(step * (first + index))))];
    }
}
