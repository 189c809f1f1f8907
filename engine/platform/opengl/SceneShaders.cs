namespace Engine.Platform;

/// <summary>The shader programs that draw a 3D scene. They calculate light like <see cref="SurfaceShading"/>.</summary>
static class SceneShaders
{
    /// <summary>The values of a <see cref="Vertex"/> and of its <see cref="MeshInstance"/>, with the names that they have there.</summary>
    const string InstanceInputs = """
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec4 normal;
        layout(location = 2) in vec4 slot;
        layout(location = 3) in vec4 rowX;
        layout(location = 4) in vec4 rowY;
        layout(location = 5) in vec4 rowZ;
        layout(location = 6) in vec4 info;
        #define walkSwingStrength normal.w
        #define colourIndex slot.x
        #define windSwayCentimetres slot.y
        #define swingPivotHeightIn2CmSteps slot.z
        #define paletteRowIndex info.x
        #define dirtSpotsPerMetre info.y
        #define highlight info.z
        #define walkedMetresOrFade info.w
        uniform mat4 toPicture;
        vec3 toWorld(vec3 local) { vec4 p = vec4(local, 1.0); return vec3(dot(rowX, p), dot(rowY, p), dot(rowZ, p)); }

        """;

    /// <summary>Names for the values of <see cref="SceneData"/>, which the shaders receive as vectors.</summary>
    const string SceneInputs = """
        uniform vec4 scene[11];
        #define viewerPosition scene[0].xyz
        #define animationSeconds scene[0].w
        #define sunDirection scene[1].xyz
        #define gloom scene[1].w
        #define sunLight scene[2].rgb
        #define skyLight scene[3].rgb
        #define snowStrength scene[3].w
        #define groundLight scene[4].rgb
        #define horizonColour scene[5].rgb
        #define greyness scene[5].w
        #define hazeStart scene[6].x
        #define hazeStrengthPerMetre scene[6].y
        #define shadowEdgeWidth scene[6].z
        #define shadowBias scene[6].w
        #define heightMapOrigin scene[7].xy
        #define heightMapScale scene[7].zw
        #define zenithColour scene[8].rgb
        #define heightMapToLandScale scene[9].xy
        #define heightMapToLandOrigin scene[9].zw
        #define cloudCentre scene[10].xy
        #define inverseCloudRadius scene[10].z
        #define cloudStrength scene[10].w

        // the place of a surface on the height map, and its own height
        #define heightMapAt heightsAt.xy
        #define surfaceHeight heightsAt.z

        """;

    const string FullScreenVertexShader = """
        out vec2 at;
        void main() {
            vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
            at = corner * 0.5 + 0.5;
            gl_Position = vec4(corner, 1.0, 1.0);
        }
        """;

    const string ColourFunctions = """
        vec3 toScreen(vec3 light) {
        #ifdef FAST_COLOURS
            // for low quality: approximates the result of the lines below with one square root instead of three
            vec3 root = sqrt(light);
            return root * (1.3882725 - 0.6032876 * root + 0.2555842 * light) - 0.0368594;
        #endif
            vec3 a = sqrt(light), b = sqrt(a), c = sqrt(b);
            return 0.585122381 * a + 0.783140355 * b - 0.368262736 * c;
        }
        vec3 fade(vec3 colour, float strength) { return mix(colour, vec3(dot(colour, vec3(0.3, 0.6, 0.1))), strength); }

        """;

    /// <summary>The largest number of lamps that light a scene at the same time.</summary>
    public const int MaxLamps = 4;

    /// <summary>A palette stores the <see cref="SurfaceFinish"/> of each colour as its alpha value. This is the difference between the alpha values of two
    /// consecutive finishes.</summary>
    public const int AlphaStepBetweenSurfaceFinishes = 48;

    /// <summary>Creates the shader for the surfaces of objects. <see cref="SceneRenderer"/> fills its uniforms "scene" and "lamps".</summary>
    public static Shader CreateSurfaceShader(SurfaceShaderVariant variant) => new("surface", InstanceInputs + SceneInputs + """
        // the values of SurfaceFinish
        #define MATT 0
        #define SHINY 1
        #define GLOW 2
        #define SPOTTED 3
        #define WATERY 4
        uniform mat4 toShadow;
        uniform sampler2D palettes;
        centroid out vec3 direct;
        centroid out vec3 ambient;
        out vec3 shadowAt;
        out vec3 heightsAt;
        #ifdef WATER
        out float waterAt;
        #endif
        #ifdef SOFT
        out vec2 softBody;
        #endif
        #ifdef SPOTS
        out vec4 spotAt;
        #endif
        #ifdef LAMPS
        out vec3 placeAt;
        out vec3 normalAt;
        centroid out vec3 paint;
        #endif
        void main() {
            // legs swing about the hip, one stride in 1.4 metres
            float stride = abs(fract(walkedMetresOrFade * 0.714 + 0.25) * 2.0 - 1.0);
            stride = stride * stride * (6.0 - 4.0 * stride) - 1.0;
            float metresBelowHip = max(swingPivotHeightIn2CmSteps * 0.02 - position.y, 0.0);
            vec3 world = toWorld(position + vec3(0.0, 0.0, walkSwingStrength * 1.27 * metresBelowHip * stride));
            float sway = windSwayCentimetres * 0.01;
            float wind = animationSeconds + rowX.w * 0.31 + rowZ.w * 0.17;
            world.xz += sway * vec2(sin(wind * 1.7 + world.y * 0.4), sin(wind * 1.3 + world.x * 0.9) * 0.7);
            vec3 n = normalize(vec3(dot(rowX.xyz, normal.xyz), dot(rowY.xyz, normal.xyz), dot(rowZ.xyz, normal.xyz)));
            vec4 colour = texelFetch(palettes, ivec2(int(colourIndex), int(paletteRowIndex)), 0);
            int finish = int(colour.a * 5.3125 + 0.5);
            // snow lies on matt surfaces that face upwards, but not close to the ground, for example on roads
            float snow = snowStrength * smoothstep(0.4, 0.95, n.y) * clamp(world.y * 6.0 - 1.2, 0.0, 1.0);
            colour.rgb = mix(colour.rgb, vec3(0.78, 0.84, 0.93), finish == MATT || finish == SPOTTED ? snow : 0.0);
            colour.rgb = mix(colour.rgb, vec3(1.0), highlight);
            vec3 view = viewerPosition - world;
            float far = length(view);
            float facing = max(dot(n, sunDirection), 0.0);
        #ifdef SOFT
            facing = dot(n, sunDirection) * 0.4 + 0.6;
            softBody = vec2(dot(n, view) / far, 1.0 - walkedMetresOrFade);
        #endif
            direct = colour.rgb * sunLight * facing;
            ambient = colour.rgb * mix(groundLight, skyLight, n.y * 0.5 + 0.5);
            if (finish == SHINY || finish == WATERY) {
                view /= far;
                float shine = max(dot(n, normalize(sunDirection + view)), 0.0);
                shine *= shine * shine;
                shine *= shine, shine *= shine, shine *= shine, shine *= shine;
                float edge = 1.0 - max(dot(n, view), 0.0);
                direct += sunLight * shine * 0.55;
                ambient += skyLight * (edge * edge * edge * 0.35 + 0.05);
            }
            if (finish == GLOW) {
                direct = vec3(0.0);
                ambient = colour.rgb;
            }
        #ifdef SPOTS
            spotAt = vec4(world * dirtSpotsPerMetre, finish == SPOTTED ? 1.0 : 0.0);
        #endif
        #ifdef LAMPS
            placeAt = world;
            normalAt = n;
            paint = finish == GLOW ? vec3(0.0) : colour.rgb;
        #endif
            shadowAt = (toShadow * vec4(world + n * shadowBias, 1.0)).xyz * 0.5 + 0.5;
            heightMapAt = (world.xz - heightMapOrigin) * heightMapScale;
            // a surface that glows is never darker beside a wall, as if it was higher than all of them
            surfaceHeight = finish == GLOW ? 1000.0 : world.y + 0.25 + 0.5 * n.y;
        #ifdef WATER
            waterAt = finish == WATERY ? 1.0 : 0.0;
        #endif
            gl_Position = toPicture * vec4(world, 1.0);
        }
        """, SceneInputs + ColourFunctions + """
        centroid in vec3 direct;
        centroid in vec3 ambient;
        in vec3 shadowAt;
        in vec3 heightsAt;
        uniform sampler2DShadow shadow;
        uniform sampler2D heights;
        out vec4 result;
        #ifdef SOFT
        in vec2 softBody;
        #endif
        #ifdef WATER
        in float waterAt;
        // the net of bright lines that the sun makes on moving water
        float ripples(vec2 land) {
            float time = animationSeconds;
            vec2 a = abs(fract(land * vec2(0.2, 0.29) + vec2(0.05, -0.035) * time) - 0.5);
            vec2 b = abs(fract(vec2(land.x + land.y, land.x - land.y) * 0.17 + a.yx * 0.8 + vec2(-0.03, 0.045) * time) - 0.5);
            float wave = abs(a.x + a.y - b.x - b.y);
            return max(0.08 - wave, 0.0) * 2.8 + (b.x - a.y) * 0.12;
        }
        #endif
        #ifdef CLOUDS
        float cloud(vec2 land) {
            // a cloud consists of two discs, a large one and a smaller one beside it
            vec2 inLargeDisc = (land - cloudCentre) * inverseCloudRadius, inSmallDisc = inLargeDisc * 1.4 + vec2(1.1, 0.45);
            float cover = max(1.0 - dot(inLargeDisc, inLargeDisc), 0.0) + max(1.0 - dot(inSmallDisc, inSmallDisc), 0.0);
            return min(cover * 2.2, 1.0) * cloudStrength;
        }
        #endif
        #ifdef SPOTS
        in vec4 spotAt;
        float spots() {
            vec3 p = spotAt.xyz;
            float noise = sin(p.x * 5.3 + sin(p.y * 3.1) * 2.0) * sin(p.y * 4.7 + sin(p.z * 3.7) * 2.0) * sin(p.z * 5.9 + sin(p.x * 2.9) * 2.0);
            return 1.0 - 0.5 * spotAt.w * clamp((noise - 0.12) * 9.0, 0.0, 1.0);
        }
        #endif
        #ifdef LAMPS
        uniform vec4 lamps[LAMPS * 2];
        in vec3 placeAt;
        in vec3 normalAt;
        centroid in vec3 paint;
        vec3 lamplight() {
            vec3 sum = vec3(0.0);
            for (int lamp = 0; lamp < LAMPS; lamp++) {
                vec3 toLamp = lamps[lamp * 2].xyz - placeAt;
                float squaredDistance = dot(toLamp, toLamp);
                float strength = max(1.0 - squaredDistance * lamps[lamp * 2].w, 0.0);
                // a surface that is parallel to a lamp's rays gets a little light too, as if the walls reflected it
                sum += lamps[lamp * 2 + 1].rgb * strength * strength
                    * max(dot(normalAt, toLamp) * inversesqrt(squaredDistance + 0.001) * 0.85 + 0.15, 0.0);
            }
            return paint * sum;
        }
        #endif
        void main() {
        #if SHADOW_SAMPLES == 1
            float sun = texture(shadow, shadowAt);
        #else
            float sun = 0.0;
            // looks at several places around the pixel; each pixel begins in another direction, so that no pattern is visible
            float turn = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) * 6.2831853;
            vec2 offset = vec2(cos(turn), sin(turn)) * shadowEdgeWidth;
            for (int tap = 0; tap < SHADOW_SAMPLES; tap++) {
                sun += texture(shadow, vec3(shadowAt.xy + offset * sqrt((float(tap) + 0.5) / float(SHADOW_SAMPLES)), shadowAt.z));
                offset = mat2(-0.7373688, -0.6754903, 0.6754903, -0.7373688) * offset;
            }
            sun /= float(SHADOW_SAMPLES);
        #endif
            vec2 land = heightMapAt * heightMapToLandScale + heightMapToLandOrigin;
        #ifdef CLOUDS
            sun *= 1.0 - cloud(land);
        #endif
            // places beside higher objects get less light from the sky
            float wallHeight = max(texture(heights, heightMapAt).r - surfaceHeight, 0.0);
            float open = 1.0 - 0.6 * wallHeight / (wallHeight + 1.6);
        #ifdef GLOOM
            open *= 1.0 - gloom * clamp(wallHeight * 0.6 - 0.75, 0.0, 1.0);
        #endif
        #ifdef SOFT
            // light passes through smoke and dust, so that shadows are hardly visible in them
            sun = mix(sun, 1.0, 0.85);
            open = mix(open, 1.0, 0.85);
        #endif
            // at the edges of a triangle, interpolated values can be slightly negative
            vec3 colour = max(direct * sun + ambient * open, 0.0);
        #ifdef WATER
            colour += waterAt * ripples(land) * (0.35 + 0.65 * sun);
        #endif
        #ifdef LAMPS
            colour += lamplight();
        #endif
        #ifdef SPOTS
            colour *= spots();
        #endif
            colour = mix(colour, 1.0 - 0.0625 / (max(colour, 0.75) - 0.5), greaterThan(colour, vec3(0.75)));
            float haze = clamp((1.0 / gl_FragCoord.w - hazeStart) * hazeStrengthPerMetre, 0.0, 1.0);
            result = vec4(toScreen(mix(colour, horizonColour, haze * (2.0 - haze) * 0.9)), 1.0);
        #ifdef GLOOM
            result.rgb = fade(result.rgb, surfaceHeight > 900.0 ? 0.0 : greyness);
        #endif
        #ifdef SOFT
            float there = clamp(softBody.x * 1.25 - 0.1, 0.0, 1.0);
            result *= there * there * (3.0 - 2.0 * there) * softBody.y;
        #endif
        }
        """, CreateDefines(variant));

    /// <summary>Returns the lines that switch on the needed parts of the surface shader.</summary>
    static string CreateDefines(SurfaceShaderVariant variant)
    {
        var defines = variant.Kind switch
        {
            SurfaceKind.Spotted => "#define SPOTS\n",
            SurfaceKind.Water => "#define SPOTS\n#define WATER\n",
            SurfaceKind.Soft => "#define SOFT\n",
            _ => "",
        };

        // the number of places in the shadow map from which a soft shadow is calculated
        defines += variant.Quality switch
        {
            RenderQuality.Low => "#define SHADOW_SAMPLES 1\n#define FAST_COLOURS\n",
            RenderQuality.Middle => "#define SHADOW_SAMPLES 5\n",
            _ => "#define SHADOW_SAMPLES 16\n",
        };

        if (variant.MaxLamps > 0)
            defines += $"#define LAMPS {variant.MaxLamps}\n";
        if (variant.HasGloom)
            defines += "#define GLOOM\n";
        if (variant.HasClouds)
            defines += "#define CLOUDS\n";
        return defines;
    }

    /// <summary>Creates the shader that writes depth only.</summary>
    public static Shader CreateDepthShader() =>
        new("depth", InstanceInputs + "void main() { gl_Position = toPicture * vec4(toWorld(position), 1.0); }", "void main() { }");

    /// <summary>Creates the shader for the sky behind everything. Its uniform "corners" holds the directions of view in the corners of the picture.</summary>
    public static Shader CreateSky() => new("sky", FullScreenVertexShader, SceneInputs + ColourFunctions + """
        in vec2 at;
        uniform vec4 corners[4];
        out vec4 result;
        void main() {
            vec3 way = normalize(mix(mix(corners[0].xyz, corners[1].xyz, at.x), mix(corners[2].xyz, corners[3].xyz, at.x), at.y));
            vec3 colour = mix(horizonColour, zenithColour, smoothstep(0.0, 0.55, way.y));
            float sun = max(dot(way, sunDirection), 0.0);
            colour += sunLight * (pow(sun, 400.0) + 0.12 * pow(sun, 12.0));
            result = vec4(fade(toScreen(min(colour, 1.0)), greyness), 1.0);
        }
        """);

    /// <summary>Creates the shader that copies a picture and smooths its jagged edges. It is used where several samples per pixel are too slow.</summary>
    public static Shader CreateSmoothing() => new("smooth", FullScreenVertexShader, """
        in vec2 at;
        uniform sampler2D source;
        uniform vec4 pixelSize;
        out vec4 result;
        ivec2 last;
        vec3 colour(ivec2 pixel) { return texelFetch(source, clamp(pixel, ivec2(0), last), 0).rgb; }
        float light(vec3 colour) { return dot(colour, vec3(0.3, 0.6, 0.1)); }
        void main() {
            last = ivec2(1.0 / pixelSize.xy - 0.5);
            ivec2 pixel = ivec2(at / pixelSize.xy);
            vec3 left = colour(pixel - ivec2(1, 0)), right = colour(pixel + ivec2(1, 0));
            vec3 below = colour(pixel - ivec2(0, 1)), above = colour(pixel + ivec2(0, 1));
            // mixes colours along an edge, not across it, so that the edge stays sharp
            vec2 way = abs(vec2(light(above) - light(below), light(left) - light(right)));
            float steep = max(way.x, way.y);
            way *= step(0.04, steep) * 0.75 / (steep + 0.02);
            vec2 aside = 0.5 * way * (1.0 - 0.5 * way.yx);
            result = vec4(colour(pixel) * (1.0 - way.x) * (1.0 - way.y) + (left + right) * aside.x + (below + above) * aside.y, 1.0);
        }
        """);

    /// <summary>Creates the shader that blurs a height map along one axis. It runs once for each axis. The first run also converts the depth map,
    /// seen from above, to heights.</summary>
    public static Shader CreateHeights() => new("heights", FullScreenVertexShader, """
        in vec2 at;
        uniform sampler2D source;
        uniform vec4 blurStep;
        uniform vec4 convertsDepths;
        uniform vec4 range;
        out vec4 result;
        void main() {
            float sum = 0.0;
            for (int tap = -6; tap <= 6; tap++) {
                float value = texture(source, at + blurStep.xy * float(tap)).r;
                sum += (convertsDepths.x > 0.0 ? min(range.x - value * range.y, range.z) : value) * (7.0 - abs(float(tap)));
            }
            result = vec4(sum / 49.0, 0.0, 0.0, 1.0);
        }
        """);
}
