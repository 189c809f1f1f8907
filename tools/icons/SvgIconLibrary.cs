using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Tools.Icons;

/// <summary>Reads drawings from a .NET library of icons. Each icon is a class whose constructor contains the drawing as an SVG text. This text is read from
/// the compiled code, without running it.</summary>
sealed class SvgIconLibrary : IDisposable
{
    const byte LoadStringCode = 0x72;

    static readonly string folder = Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(static data => data.Key == "IconSet").Value!;

    readonly PEReader library;
    readonly MetadataReader reader;

    /// <summary>Opens one variant of the icons.</summary>
    /// <param name="iconStyle">Color, Filled, Regular or Light.</param>
    public SvgIconLibrary(string iconStyle)
    {
        library = new PEReader(File.OpenRead(Path.Combine(folder, $"Microsoft.FluentUI.AspNetCore.Components.Icons.{iconStyle}.dll")));
        reader = library.GetMetadataReader();
    }

    /// <summary>The library's classes, one for each icon. The key is the icon's size and name, such as "48/Trophy".</summary>
    public Dictionary<string, TypeDefinitionHandle> IconClassesByName => reader.TypeDefinitions
        .Select(handle => (Handle: handle, Type: reader.GetTypeDefinition(handle)))
        .Where(one => !one.Type.GetDeclaringType().IsNil)
        .Select(one => (one.Handle, Size: reader.GetString(reader.GetTypeDefinition(one.Type.GetDeclaringType()).Name), Name: reader.GetString(one.Type.Name)))
        .Where(static one => one.Size.StartsWith("Size"))
        .ToDictionary(static one => $"{one.Size[4..]}/{one.Name}", static one => one.Handle);

    /// <summary>Returns the drawing of an icon: the SVG text inside its svg tag.</summary>
    public string GetSvg(TypeDefinitionHandle iconClass)
    {
        var constructor = reader.GetTypeDefinition(iconClass).GetMethods().Select(reader.GetMethodDefinition)
            .First(method => reader.GetString(method.Name) == ".ctor");
        var code = library.GetMethodBody(constructor.RelativeVirtualAddress).GetILBytes()!;
        var longest = "";
        for (var at = 0; at + 4 < code.Length; at++)
        {
            if (code[at] != LoadStringCode || code[at + 4] != 0x70)
                continue;
            var text = reader.GetUserString((UserStringHandle)MetadataTokens.Handle(BitConverter.ToInt32(code, at + 1)));
            longest = text.Length > longest.Length ? text : longest;
            at += 4;
        }

        return longest;
    }

    public void Dispose() => library.Dispose();
}
